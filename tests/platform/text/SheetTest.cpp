// Draws the same sentence in every script, with joined letters that are easily got wrong, and compares it with a
// picture that readers of these scripts have looked at.
#include <gtest/gtest.h>

#include "ExpectPicture.h"
#include "platform/drawing/Bitmap.h"
#include "platform/text/GlyphPages.h"
#include "platform/text/Text.h"

namespace platform {
namespace {

// Paints as a graphics card does.
class Paper {
 public:
  Paper(int width, int height) : picture_{width, height} {
    picture_.pixels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4, 255);
  }

  // Light and dark beside each other, as in a landscape.
  void paintFields(int top) {
    for (int y = 0; y < top; ++y)
      for (int x = 0; x < picture_.width; ++x) {
        bool light = (x + y / 2) / 90 % 2 == 0;
        blendPixel(x, y, light ? Color{0.93f, 0.87f, 0.62f, 1} : Color{0.35f, 0.5f, 0.3f, 1}, 1);
      }
  }

  void write(std::string_view text, const TextStyle& style, Rect box, float pixelsPerUnit = 1) {
    float units = pixelsPerUnit == anyScale ? 1 : pixelsPerUnit;
    for (const GlyphQuad& quad : layOut(text, style, Vector2{box.width, box.height} / units, pixelsPerUnit).quads)
      paint(quad, {quad.place.x * units + box.x, quad.place.y * units + box.y, quad.place.width * units,
                   quad.place.height * units});
  }

  const Bitmap& picture() const { return picture_; }

 private:
  void paint(const GlyphQuad& quad, Rect place) {
    float step = quad.texels.width / place.width;
    for (int y = rounded(place.y - 0.5f); y < rounded(place.y + place.height + 0.5f); ++y)
      for (int x = rounded(place.x - 0.5f); x < rounded(place.x + place.width + 0.5f); ++x) {
        Vector2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
        if (!place.contains(middle)) continue;
        float value = valueAt(quad, (middle.x - place.x) * step, (place.y + place.height - middle.y) * step);
        if (quad.field) value = clamp01((value - 0.5f) * std::max(2 * glyphFieldReach / step, 1.0f) + 0.5f);
        blendPixel(x, y, quad.color, value * quad.color.a);
      }
  }

  // Between the middles of four pixels, all four count.
  static float valueAt(const GlyphQuad& quad, float x, float y) {
    const GlyphPage& page = glyphPages().at(static_cast<std::size_t>(quad.page));
    auto pixel = [&](float column, float row) {
      int left = rounded(quad.texels.x + std::clamp(column, 0.0f, quad.texels.width - 1));
      int top = rounded(quad.texels.y + std::clamp(row, 0.0f, quad.texels.height - 1));
      return static_cast<float>(page.pixels.at(static_cast<std::size_t>(top * GlyphPage::width + left))) / 255;
    };
    float column = std::floor(x - 0.5f), row = std::floor(y - 0.5f);
    float right = x - 0.5f - column, down = y - 0.5f - row;
    float above = pixel(column, row) * (1 - right) + pixel(column + 1, row) * right;
    float below = pixel(column, row + 1) * (1 - right) + pixel(column + 1, row + 1) * right;
    return above * (1 - down) + below * down;
  }

  void blendPixel(int x, int y, Color color, float share) {
    if (x < 0 || y < 0 || x >= picture_.width || y >= picture_.height) return;
    std::uint8_t* pixel =
        &picture_.pixels[static_cast<std::size_t>((picture_.height - 1 - y) * picture_.width + x) * 4];
    float parts[] = {color.r, color.g, color.b};
    for (int i = 0; i < 3; ++i)
      pixel[i] =
          static_cast<std::uint8_t>(rounded(static_cast<float>(pixel[i]) * (1 - share) + 255 * parts[i] * share));
  }

  Bitmap picture_;
};

struct Sample {
  const char *language, *sentence, *joined;
};
const Sample samples[] = {
    {"English", "The next station is Kanpur Central.",
     "₹1,250 · office · fjord · AVATAR · 4<sub>th</sub> · 120<sub>kmph</sub>"},
    {"Hindi", "अगला स्टेशन कानपुर सेंट्रल है।", "क्षत्रिय ज्ञान श्रीकृष्ण रुद्राक्ष द्वितीय हिन्दी ट्रैक्टर ₹१,२५०"},
    {"Marathi", "पुढील स्थानक कानपूर सेंट्रल आहे.",
     "र्‍याच्या दऱ्या कृष्णा उद्घाटन ब्राह्मण "
     "दृष्टी "
     "वाङ्मय"},
    {"Bengali", "পরবর্তী স্টেশন কানপুর সেন্ট্রাল।",
     "ক্ষমা জ্ঞান স্ত্রী উজ্জ্বল কৃষ্ণ রঙ্গপুর ব্রহ্মপুত্র "
     "র‍্যাপিড "
     "হঠাৎ"},
    {"Gujarati", "આગલું સ્ટેશન કાનપુર સેન્ટ્રલ છે.", "ક્ષત્રિય જ્ઞાન શ્રીકૃષ્ણ દ્વારકા જૂનાગઢ રૂપિયા હૃદય"},
    {"Punjabi", "ਅਗਲਾ ਸਟੇਸ਼ਨ ਕਾਨਪੁਰ ਸੈਂਟਰਲ ਹੈ।", "ਅੰਮ੍ਰਿਤਸਰ ਪ੍ਰਧਾਨ ਸ੍ਰੀ ਗੁਰਦੁਆਰਾ ਪੜ੍ਹੋ ਸ੍ਵੈ ਲੁਧਿਆਣਾ"},
    {"Odia", "ପରବର୍ତ୍ତୀ ଷ୍ଟେସନ କାନପୁର ସେଣ୍ଟ୍ରାଲ।", "ଇଲେକ୍ଟ୍ରିକ ଭୁବନେଶ୍ୱର ଜ୍ଞାନ ଶ୍ରୀକୃଷ୍ଣ ରାଷ୍ଟ୍ର ଖୋର୍ଦ୍ଧା ବ୍ରହ୍ମପୁର"},
    {"Tamil", "அடுத்த நிலையம் கான்பூர் சென்ட்ரல்.", "ஸ்ரீரங்கம் லக்ஷ்மி கௌரி கோவை கொல்லம் திருநெல்வேலி"},
    {"Telugu", "తదుపరి స్టేషన్ కాన్పూర్ సెంట్రల్.", "శ్రీకాకుళం క్షేత్రం జ్ఞానం కృష్ణా స్త్రీ రాజమండ్రి"},
    {"Kannada", "ಮುಂದಿನ ನಿಲ್ದಾಣ ಕಾನ್ಪುರ ಸೆಂಟ್ರಲ್.",
     "ಶ್ರೀಕೃಷ್ಣ ಕ್ಷೇತ್ರ ಜ್ಞಾನ ಸ್ತ್ರೀ ಅರ್ಕ "
     "ರ‍್ಯಾಲಿ "
     "ಹುಬ್ಬಳ್ಳಿ"},
    {"Malayalam", "അടുത്ത സ്റ്റേഷൻ കാൺപൂർ സെൻട്രൽ.", "ക്ഷേത്രം ജ്ഞാനം കൃഷ്ണൻ സ്ത്രീ മൂന്ന് കൊല്ലം തൃശ്ശൂർ"},
};

Bitmap drawSheet() {
  constexpr int rowHeight = 50, fieldHeight = 190, width = 1100;
  constexpr int height = rowHeight * static_cast<int>(std::size(samples)) + fieldHeight;
  Paper paper(width, height);

  TextStyle name, sentence, joined;
  name.size = 12;
  name.color = {0.35f, 0.4f, 0.5f, 1};
  sentence.size = 23;
  sentence.color = {0.1f, 0.12f, 0.18f, 1};
  joined.size = 16;
  joined.color = {0.1f, 0.12f, 0.18f, 1};
  name.alignY = sentence.alignY = joined.alignY = AlignY::middle;
  float y = height;
  for (const Sample& sample : samples) {
    y -= rowHeight;
    paper.write(sample.language, name, {16, y, 90, rowHeight});
    paper.write(sample.sentence, sentence, {100, y, 470, rowHeight});
    paper.write(sample.joined, joined, {580, y, 510, rowHeight});
  }

  // Over a landscape, up to the largest letters, and a name board that is drawn for any distance.
  paper.paintFields(fieldHeight);
  TextStyle outlined{.size = 30, .bold = true, .outline = 0.07f, .outlineColor = {0.1f, 0.15f, 0.35f, 1}};
  TextStyle shaded{.size = 30, .shadow = 0.15f};
  TextStyle speed{.size = 150, .bold = true, .alignY = AlignY::middle, .outline = 0.02f, .shadow = 0.1f};
  paper.write("Kanpur कानपुर ಬೆಂಗಳೂರು", outlined, {16, 130, 600, 45});
  paper.write("Kanpur कानपुर ಬೆಂಗಳೂರು", shaded, {16, 75, 600, 45});
  paper.write("சென்னை • చెన్నై • Chennai", TextStyle{.size = 24, .color = {0, 0, 0, 1}, .bold = true}, {16, 15, 600, 45},
              anyScale);
  paper.write("120<size=30%>km/h", speed, {620, 0, 480, fieldHeight});
  return paper.picture();
}

TEST(TextSheet, LooksAsItsReadersExpect) { expectPicture(drawSheet(), "platform/text/sheet.png"); }

}  // namespace
}  // namespace platform

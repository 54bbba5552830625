// A text without a row is shown in English in every language, and nothing is logged. These tests look for such texts.
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "career/CareerWeekClassData.h"
#include "content/CoachInfo.h"
#include "content/ConditionInfo.h"
#include "content/EngineInfo.h"
#include "content/PropsInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "events/conversations/Phrase.h"
#include "network/cities/CityClass.h"
#include "platform/interface/Label.h"
#include "platform/interface/Rectangle.h"
#include "platform/services/Files.h"
#include "ui/ScreenTools.h"

namespace {

namespace fs = std::filesystem;

// Gathers the keys from the template's own rows and from its tables. A key that occurs twice fails
// right here, in every test that calls this.
std::set<std::string> keysOfAllTables() {
  std::set<std::string> keys;
  const LocalizationManager& texts = *findTemplate("texts/texts")->find<LocalizationManager>();
  for (const LocalizedTextData& row : texts._data) keys.insert(row.data);
  for (const Ref<TextTable>& table : texts.tables)
    for (const LocalizedTextData& row : table->rows)
      EXPECT_TRUE(keys.insert(row.data).second) << "only the first of two rows is shown: " << row.data;
  return keys;
}

// The quoted texts that directly follow `opening` and are directly followed by `closing`, each with its file. Behind a
// bracket there may be other arguments before the text.
List<std::pair<std::string, std::string>> quotedAfter(const std::string& opening, const std::string& closing,
                                                      const fs::path& folder, const std::string& extension) {
  List<std::pair<std::string, std::string>> found;
  for (const fs::directory_entry& file : fs::recursive_directory_iterator(folder)) {
    if (file.path().extension() != extension) continue;
    const std::string content = readFile(file);
    for (std::size_t at = content.find(opening); at != content.npos; at = content.find(opening, at + 1)) {
      // With an opening such as `untilTooFast(` the search moves on to the next quotation mark,
      // past any arguments before it. Other openings end with the quotation mark themselves, so
      // the text begins directly behind them.
      const std::size_t begin = opening.ends_with('(') ? content.find('"', at) + 1 : at + opening.size();
      const std::size_t end = content.find('"', begin);
      // Skips empty texts and those not followed by `closing`; an empty `closing` fits everywhere.
      // A line break is written as a backslash and an n in the files, so it is turned into a real
      // one to match the key.
      if (end > begin && content.compare(end + 1, closing.size(), closing) == 0)
        found.add({replaced(content.substr(begin, end - begin), "\\n", "\n"), file.path().filename()});
    }
  }
  return found;
}

// Searches the sources and the layouts as plain text, without running them, so a text is found
// even if no test ever shows it. It sees only texts written out in the places named below, not
// those put together at run time.
TEST(Texts, ThatCodeAndLayoutsAskForHaveARow) {
  const std::set<std::string> keys = keysOfAllTables();
  const auto inCode = quotedAfter("translated(\"", ")", assetFolder() + "/../src", ".cpp");
  const auto warnings = quotedAfter("untilTooFast(", ")", assetFolder() + "/../src", ".cpp");
  const auto inLayouts = quotedAfter("\"LocalizedText\": { \"key\": \"", "", assetFolder(), ".json");
  auto spoken = quotedAfter("\"dialogueText\": \"", "", assetFolder(), ".json");
  std::erase_if(spoken, [](const auto& line) { return line.first.starts_with("@"); });  // the cut-scene rig's label
  const auto objectives = quotedAfter("\"objectiveMessage\": \"", "", assetFolder(), ".json");
  // Other entries have an itemName too. Only those followed directly by an actionButtonName are
  // taken.
  const auto gifts = quotedAfter("\"itemName\": \"", ", \"actionButtonName\"", assetFolder(), ".json");
  for (const auto& asked : {inCode, warnings, inLayouts, spoken, objectives, gifts}) {
    // If the layout of the files changed and a pattern found nothing more, the loop below would
    // pass without a check. An empty list is therefore a failure.
    ASSERT_FALSE(asked.empty());
    for (const auto& [key, file] : asked) EXPECT_TRUE(keys.contains(key)) << file << ": " << key;
  }
}

// Collects the texts that the catalogues hold as data, which a search for calls in the code can't
// find, and looks up all of them at the end.
TEST(Texts, OfTheCataloguesHaveARow) {
  const std::set<std::string> keys = keysOfAllTables();
  List<std::string> shown;
  for (const Ref<EngineClass>& engine : findTemplate("Tvq_Info/engineinfo")->find<EngineInfo>()->engineClass)
    shown.add(engine->description);
  // Coaches that aren't available are left out, so their texts need no row. Names are stored with
  // underscores but looked up with spaces, and the same goes for the states of the cities.
  for (const Ref<CoachClass>& coach : findTemplate("Tvq_Info/coachinfo")->find<CoachInfo>()->coachClass)
    if (coach->_availableState == AvailableState::available)
      shown.addAll(List<std::string>{coach->description, replaced(coach->nameValue, "_", " ")});
  for (const Ref<PropsClass>& prop : findTemplate("Tvq_Info/propsinfo")->find<PropsInfo>()->propsClass)
    shown.addAll(List<std::string>{prop->naming, prop->description});
  for (const Ref<ConditionClass>& each : findTemplate("Tvq_Info/conditioninfo")->find<ConditionInfo>()->conditionClass)
    shown.addAll(List<std::string>{each->title, each->description});
  for (const auto& chapter : findTemplate("Tvq_Info/careerinfo")->findAllBelow<CareerWeekClassData>(Among::all))
    shown.addAll(List<std::string>{chapter->titlename, chapter->description, chapter->actionWord});
  for (const Ref<CityClass>& city : findTemplate("Tvq_Info/routeinfo")->findAllBelow<CityClass>(Among::all))
    shown.addAll(List<std::string>{city->description, replaced(nameOf(city->stateName), "_", " ")});
  for (const Ref<SeasonChapter>& season : findTemplate("Tvq_Info/Seasoninfo")->find<SeasonInfo>()->seasonChapters) {
    shown.add(season->seasonDetails.seasonName);
    for (const Ref<SeasonChapterLevel>& level : season->seasonChapterLevels) {
      shown.add(level->levelDetailsData.title);
      // A level has a list of descriptions, and each of them is a key of its own.
      shown.addAll(level->levelDetailsData.description);
    }
  }
  for (const std::string& text : shown) EXPECT_TRUE(keys.contains(text)) << text;
}

// Lays out each reply in each of the nine languages at the width its button would have and fails
// if a word has to be broken. The more replies share a row, the narrower the buttons become.
TEST(Texts, RepliesByRadioFitTheirButtonsInEveryLanguage) {
  // The copy is needed for the translation and destroyed at the end; the radio is only measured,
  // so the template itself will do.
  const Ref<SceneObject> texts = findTemplate("texts/texts")->copy(),
                         radio = findTemplate("conversations/walkie-talkie");
  const Label& label = *radio->child("reply button/text")->find<Label>();
  const Vector2 row = radio->child("panel/replies")->find<Rectangle>()->size();
  const float gap = 12, margin = 12;
  int replies = 0;
  for (const fs::directory_entry& file :
       fs::recursive_directory_iterator(assetFolder() + "/templates/missions/lines")) {
    if (!file.is_regular_file()) continue;
    // Turns the file's path into the name that findTemplate takes, relative to the templates and
    // without its extension.
    const fs::path path = fs::relative(file.path(), assetFolder() + "/templates").replace_extension();
    for (const Ref<Phrase>& phrase : findTemplate(path.string())->findAllBelow<Phrase>(Among::all)) {
      if (phrase->_communicatorType != CommunicatorType::respone) continue;
      const auto count = static_cast<float>(phrase->contents.count());
      // The gaps between the buttons are taken off first, then the rest is shared out and each
      // button loses a margin on both sides. In a row 600 wide, three replies get (600 - 24) / 3 -
      // 24 = 168 each, two get (600 - 12) / 2 - 24 = 270.
      const Vector2 room{(row.x - gap * (count - 1)) / count - 2 * margin, row.y - margin};
      for (const CommData& reply : phrase->contents)
        for (int language = 0; language < 9; ++language, ++replies) {
          MainController::optionData->language = language;
          const std::string text = screens::translated(reply.content.front().dialogueText);
          EXPECT_FALSE(layOut(text, label, room, 0).breaksWord) << text;
        }
    }
  }
  // The language is shared by all tests, so it goes back to English.
  MainController::optionData->language = 0;
  texts->destroyNow();
  // Makes sure that replies were found at all, since the loops would also pass over an empty
  // folder.
  EXPECT_GT(replies, 0);
}

// With a unit of its own, a text would not follow the others: texts/amounts has them all.
TEST(Texts, LeaveTheUnitsToTheAmounts) {
  // Finds a unit right behind a placeholder, with a closing bold tag, spaces or an opening sub tag
  // in between, in upper or lower case. \"{0} km\" and \"{0} stops\" are found. \"{0} more\"
  // isn't, because the m has to be a whole word.
  const std::regex ownUnit(R"(\}(</b>)?\s*(<sub>)?(km|kms|kmph|m|met(er|re)s?|miles?|hours?|minutes?|stops?)\b)",
                           std::regex::icase);
  const TextTable& amounts = *findTemplate("texts/amounts")->find<TextTable>();
  for (const Ref<TextTable>& table : findTemplate("texts/texts")->find<LocalizationManager>()->tables)
    for (const LocalizedTextData& row : table->rows) {
      // Only the English text is searched, which is the key itself if the row has no other.
      const std::string& english = row.Value.empty() ? row.data : row.Value;
      // The table of amounts is the one place where units belong. It is recognised by its address,
      // so it has to be the same object that the list of tables refers to.
      EXPECT_TRUE(table.get() == &amounts || !std::regex_search(english, ownUnit)) << english;
    }
}

// The number decides the form of the word, and not every language changes it: in language 1 the
// word for a stop is the same for one and for two, in languages 2 and 8 it differs as in English.
TEST(Texts, CountInTheSingularAndThePluralOfEachLanguage) {
  // A live copy with all its rows; without it the amounts would have no translations to show.
  Ref<SceneObject> texts = findTemplate("texts/texts")->copy();
  struct Case {
    int language;
    const char *oneStop, *twoStops, *hourAndMinute, *speed;
  };
  for (const Case& each : {Case{0, "1 stop", "2 stops", "1 hour 1 minute", "118.4 km/h"},
                           {1, "1 ठहराव", "2 ठहराव", "1 घंटा 1 मिनट", "118.4 किमी/घं"},
                           {2, "1 நிறுத்தம்", "2 நிறுத்தங்கள்", "1 மணி நேரம் 1 நிமி", "118.4 கிமீ/ம"},
                           {8, "1 थांबा", "2 थांबे", "1 तास 1 मिनिट", "118.4 किमी/ता"}}) {
    MainController::optionData->language = each.language;
    EXPECT_EQ(amounts::counted("{0} stops", 1), each.oneStop);
    EXPECT_EQ(amounts::counted("{0} stops", 2), each.twoStops);
    EXPECT_EQ(amounts::duration(1, 1), each.hourAndMinute);
    EXPECT_EQ(amounts::speed(118.4, 1), each.speed);
  }
  MainController::optionData->language = 0;
  texts->destroyNow();
}

}  // namespace

#include "services/unused/SmallServices.h"

#include "platform/drawing/Display.h"
#include "platform/interface/Label.h"
#include "platform/services/WebRequest.h"

DESCRIPTION(RemoteConfigData, Component, bg, bgCount)
RECORD_DESCRIPTION(TimeCalculation, storedTime, expiredTime, valueTime, currentTime)
DESCRIPTION(SocialShare, Component, screenShotApply)
DESCRIPTION(PushNotification, Component, OnNotificationIdLoaded)

namespace {

constexpr int textsPerGroup = 4;
constexpr double stallLimit = 30;  // seconds

// Throws an Error if the request failed or its body is no image.
Asset<Texture> imageIn(const WebRequest& request, const std::string& address) {
  if (!request.error().empty()) throw Error(request.error());
  return Texture::read(request.body(), address);
}

// texts[0] is the image's address; the captions follow.
void showCaptions(const SceneObject& picture, const List<std::string>& texts) {
  for (int i = 0; i < std::min(texts.count() - 1, picture.childCount()); ++i)
    if (Ref<Label> label = picture.child(i)->findBelow<Label>()) label->text = texts[i + 1];
}

}  // namespace

void ConfigData::Initialize() {
  logNote("a configuration has " + text(format.count()) + " texts");
  CreateGroups();
}

void ConfigData::CreateGroups() {
  groups.clear();
  for (int i = 0; i < format.count(); ++i) {
    if (i % textsPerGroup == 0) groups.add({formatText("Group{0}", {text(i / textsPerGroup + 1)}), {}});
    groups.back().values.add(format[i]);
  }
}

Sequence ConfigData::DownloadAndDisplayImages(List<std::string> imageUrls, int index, List<Ref<Image>> bgArray) {
  if (imageUrls.empty() || imageUrls[0].empty()) co_return logError("Image URL is null or empty.");
  const WebRequest request(imageUrls[0], {.stallLimit = stallLimit});
  co_await until([&] { return request.done(); });
  Asset<Texture> image;
  try {
    image = imageIn(request, imageUrls[0]);
  } catch (const Error& error) {
    co_return logError(std::string("Failed to download image. Error: ") + error.what());
  }
  bgArray[index]->texture = image;
  showCaptions(bgArray[index]->object(), imageUrls);
}

Sequence SocialShare::MakeScreenShot() {
  co_await endOfFrame;
  Bitmap screen = Display::capture();
  if (screen.empty()) co_return;
  screenShotApply->texture = texture = std::make_shared<Texture>(std::move(screen));
}

// The loading card: what is being loaded, with its title, texts and picture.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class GameLoadingDetails : public Component {
 public:
  Ref<Label> chapterName, subTitle, chapterTitle, description, mainTitle;
  Ref<Image> tripImage;
  Ref<SceneObject> middleObj;  // titles, description and picture
  Ref<SceneObject> gamepreLoading, gamepostLoading;

  void Initialize();      // hides all of it
  void FeedDataUpdate();  // fills it for the game mode

  DESCRIBED(GameLoadingDetails)

 private:
  void SeasonChapterDetails();
  void ChallengeModeDetails();
  void CustomModeDetails();
  void show(bool withMiddle);
};

// Widgets of a loading card that shows a reward. Nothing fills them yet.
class LoadingDataItem : public Component {
 public:
  Ref<Image> icon, playerLabel;
  Ref<Label> rewardTitle, playerDetails;
  Ref<SceneObject> gamePlayObject, loadingIconGameobject, playerContent;

  DESCRIBED(LoadingDataItem)
};

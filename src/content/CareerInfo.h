// The career catalogue: the chapter cards, how they are grouped, and the bookkeeping of the career's days.
#pragma once

#include "career/CareerWeekClassData.h"
#include "content/IconInfoController.h"

class ChapterGenerationCommon;

class CareerInfo : public Component {
 public:
  Ref<IconInfoController> careerInfoController, expressIconInfoController;
  Ref<ChapterGenerationCommon> chapterGenerationCommon;
  List<Ref<CareerWeekClassData>> weekClassDatas;  // the chapters that the career lists
  // The kinds of each group, in the order of display.
  List<CareerGenerationType> recommededChapterCategory, competitiveChapterCategory, challengeChapterCategory;

  Ref<CareerWeekClassData> GetCareerWeekClassData(CareerGenerationType careerGenerationType) const;
  Asset<Texture> GetCareerThumbnail(int id);
  Asset<Texture> GetThumbnail(int id);  // of an express service
  void RemovedIcon() { careerInfoController = expressIconInfoController = nullptr; }

  // All of these act in the career only.
  void LastStaionIndex(bool Issucess);     // a trip began, or ended like this
  void DaysCalculation();                  // the trip's day is played
  void ChapterSelection(bool isHaltDays);  // days without a trip are played with the others
  void CurrentDaysUpdate(int stationId);
  void SwitchNextWeek();  // if the week is complete: on to Sunday, and the date 7 days ahead

  DESCRIBED(CareerInfo)
};

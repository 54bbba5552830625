/*
 * Fills the cards of the career calendar from the week's records and the content tables, and the
 * card of an engine or coach that a chapter requires. A day enters through FeedLevelDatas, which
 * first puts the card back to its blank look, then fills in what suits the kind of day, and last
 * marks a day that was played. The icon of the overlay and the city of a halt are looked up in the
 * shared week, so that list has to be filled before its days are fed. Dates count from the date in
 * the player's record.
 */
#include "career/calendar/TripCards.h"

#include "career/chapters/ChapterCards.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/CareerInfo.h"
#include "content/ConditionInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/CommonFunctions.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "platform/motion/Tween.h"
#include "platform/text/Unicode.h"
#include "trip/TimeData.h"
#include "ui/ScreenTools.h"

using namespace career;
using namespace screens;

DESCRIPTION(LevelCardDetails, Component, Bg, coachIcon, stationIcon, weatherIcon, expressName, origin, destination,
            totalkms_stops, salary, tripScheduledDays, timer, mentionDays, coachServiceProgress, completion,
            cardBlocker, expressTypeBox, overLayForCareer, haltIcon, rewardIcon, specialCardIcon, canvasGroup,
            selection, unSelection)
DESCRIPTION(RequirementSampleCard, Component, kind, titleName, bluePrintData, icon)
DESCRIPTION(CareerEngineCard, Component, engineIcon, bg, engineName, status, lockSymbols, engineSelectionCard,
            tempprogressBar)
DESCRIPTION(SampleCardItems, Component, tripAssignCardDetails, haltCardDetails, specialCardDetails, endofWeek,
            weekSmallSampleCard, weekLargeSampleCard, requirementSampleCardLocked, requirementSampleCardUnLocked)

namespace {

// TotalKilometer is divided by 1000 before it is formatted, so a sum of 250000 is shown as 250.
// Without a call on the way the text has a wording of its own, with no number in it.
std::string lengthAndStops(const Stops& stops) {
  const std::string km = amounts::kilometres(CommonGenerationBasedOnWeek::TotalKilometer(stops) / 1000);
  const int calls = CommonGenerationBasedOnWeek::TotalStopCount(stops);
  if (calls <= 0) return formatText(translated("<b>{0}</b> kms with <b> No </b> stops"), {km});
  return formatText(translated("<b>{0}</b> kms with <b> {1}</b> stops"), {km, amounts::counted("{0} stops", calls)});
}

}  // namespace

void LevelCardDetails::FeedLevelDatas(Day day, int index) {
  currentLevelIndex = index;
  // A card can be fed again, so the traces of a completed day are taken back before anything else
  // is decided. This comes ahead of the test for a missing day, which leaves the card in just this
  // state.
  overLayForCareer->factor = 0;
  mentionDays->text = translated("TODAY");
  mentionDays->object().setActive(false);
  scaleTo(completion, 0, 0.1f);
  if (!day) return;

  if (day->levelType == LevelType::NormalDay) showTrip(*day);
  // A halt has no trip of its own. It shows the city where the last trip before it ends, or the
  // player's current station if the week has had no trip yet. The salary is written for the other
  // kinds of day only.
  if (day->levelType == LevelType::HaltDay) {
    const int city = HaltStopId(day->days);
    origin->text = cityInCapitals(city == -1 ? MainController::playerdata->playerCurrentStation : city);
  } else {
    salary->text = "₹" + text(day->inGameMoney);
  }
  // From here on day->days serves as the position in the week, while index only sets the date. The
  // week must hold a day at that position, because RewardMechanism reads it without a test.
  RewardMechanism(day->days);
  CardBasicDetails(index, day->days);
  completion->setActive(day->isPlayedAlready);
  if (!day->isPlayedAlready) return;

  mentionDays->text = translated("COMPLETED");
  mentionDays->object().setActive(true);
  overLayForCareer->factor = 1;
  // The mark was shrunk to nothing above. It grows back here only if its display is already on
  // record; otherwise it is active but stays at scale 0.
  if (day->isCompletionUiAlready) scaleTo(completion, 1, 0.5f);
}

// The day needs at least one station, since the first and the last are read without a test. With a
// single station, origin and destination are the same.
void LevelCardDetails::showTrip(const GameDataForCareerWeekDays& day) {
  // A name is shown only for a passenger express that has one. Otherwise the label is emptied too,
  // so that a card fed again doesn't keep the name of an earlier trip.
  const bool isNamed = day.expressTypeEnum == ExpressTypeEnum::passenger_express && !day.levelExpressName.empty();
  expressTypeBox->setActive(isNamed);
  expressName->text = isNamed ? translated(day.levelExpressName) : "";
  tripScheduledDays->object().setActive(true);
  origin->text = cityInCapitals(day.stationList.front()->station_id);
  destination->text = cityInCapitals(day.stationList.back()->station_id);
  totalkms_stops->text = lengthAndStops(day.stationList);
  timer->text = "<b>" + TimeData::clockText(day.time) + "</b>";
  showPicture(weatherIcon, WeatherIcon(day.weather));
  showPicture(stationIcon, MainController::routeInfo->GetThumbnail(day.stationList.front()->station_id, 1));
  showPicture(Bg, MainController::careerInfo->GetThumbnail(static_cast<int>(day.expressTypeEnum)));
  showPicture(coachIcon, pictureOf(trainOf(day.coachId)));
  coachServiceProgress->fillImage->fill = conditionOf(trainOf(day.coachId));
  scaleTo(&coachIcon->object(), 0, 0.1f);
}

void LevelCardDetails::RewardMechanism(int currentDays) {
  const LevelType kind = week()[currentDays]->levelType;
  // Any kind other than a reward or a halt takes the first special icon, so that list must not be
  // empty.
  overLayForCareer->object().find<Image>()->texture = kind == LevelType::RewardDay ? rewardIcon
                                                      : kind == LevelType::HaltDay ? haltIcon
                                                                                   : specialCardIcon[0];
}

void LevelCardDetails::CardBasicDetails(int index, int days) {
  // A card whose layout has no label for the date is left alone.
  if (!tripScheduledDays) return;
  const std::string weekday = nameOf(static_cast<DaysEnum>(days));
  // The test is whether the translation equals its key, so a language that happens to keep the
  // English weekday counts as English here.
  const bool isEnglish = translated(weekday) == weekday;  // other languages have no such suffixes
  tripScheduledDays->text =
      upperCase(translated(weekday)) + "<br>" + text(dateOf(index)) + (isEnglish ? GetDateSuffix(dateOf(index)) : "");
}

// The flip takes half a second in two equal parts: the cover turns edge-on and is switched off at
// the moment it can't be seen, then the card itself turns to the front.
Sequence LevelCardDetails::StartAnimation(Ref<SceneObject> cardTransform) {
  constexpr float halfFlip = 0.25f;
  // The position of the cover is counted on this component's own object but used on cardTransform,
  // so both need the same number of children, as when they are one object.
  const Ref<SceneObject> cover = cardTransform->child(object().childCount() - 1);
  turnTo(cover, {0, 90, 0}, halfFlip);
  co_await seconds(halfFlip);
  cover->setActive(false);
  turnTo(cardTransform, {0, 0, 0}, halfFlip);
  co_await seconds(halfFlip);
}

// Later trips overwrite earlier ones, and days without stations are passed over. If day 0 ends in
// city 4 and day 2 in city 9, then days = 3 gives 9, days = 2 gives 4 and days = 0 gives -1.
int LevelCardDetails::HaltStopId(int days) {
  int city = -1;
  for (int i = 0; i < days; ++i)
    if (week()[i] && !week()[i]->stationList.empty()) city = week()[i]->stationList.back()->station_id;
  return city;
}

// The id counts only among the weather conditions; the same number under another type is no match.
// The first match wins, and an unknown id gives no picture.
Asset<Texture> LevelCardDetails::WeatherIcon(int id) {
  for (const Ref<ConditionClass>& condition : MainController::conditionInfo->conditionClass)
    if (condition->conditionsType == ConditionType::Weather && condition->conditionId == id)
      return MainController::conditionInfo->GetThumbnail(static_cast<int>(condition->conditions));
  return nullptr;
}

// The days are added to the full date before the day of the month is taken, so the count runs over
// the month's end: three days after 30 January is 2.
int LevelCardDetails::dateOf(int position) {
  return (MainController::playerdata->currentDays + TimeSpan::ofDays(position)).day();
}

std::string LevelCardDetails::GetDateSuffix(int date) {
  constexpr const char* byLastDigit[] = {"th", "st", "nd", "rd"};
  // 11 to 13 take "th" in spite of their last digit, so 12 becomes 12th but 22 becomes 22nd. A
  // last digit of 0 needs no case of its own, as it picks the first entry, which is "th" as well.
  const bool isRegular = (date >= 11 && date <= 13) || date % 10 > 3;
  return byLastDigit[isRegular ? 0 : date % 10];
}

bool LevelCardDetails::DaysAvailable(int days, const GameDataForCareerLevel& level) {
  return days == static_cast<int>(level.days);
}

bool LevelCardDetails::IsAssignedCalendar(const GameDataForCareerLevel& level) {
  // Blank days are skipped, as the week may hold empty places.
  return std::ranges::any_of(week(), [&](const Day& day) { return day && day->expressID == level.expressID; });
}

// Two digits per channel, without a leading sign; the alpha is ignored. Red 1, green 0 and blue
// 0.2 give "FF0033".
std::string LevelCardDetails::GetFinalHexValue(float r, float g, float b, float) {
  return GetFloatNormalizedToHex(r) + GetFloatNormalizedToHex(g) + GetFloatNormalizedToHex(b);
}

std::string LevelCardDetails::GetFloatNormalizedToHex(float value) {
  // Rounding comes before the cut to a whole number. 0.2 * 255 may come out a hair below 51, and
  // cutting alone would then give 50.
  return DecToHex(truncated(CommonFunctions::Round(value * 255, 0)));
}

std::string LevelCardDetails::DecToHex(int value) {
  char digits[12];
  // A single digit is padded, so 5 becomes "05", which keeps the channels at fixed places. A value
  // above 255 isn't cut and takes more than two digits.
  std::snprintf(digits, sizeof digits, "%02X", static_cast<unsigned>(value));
  return digits;
}

void RequirementSampleCard::FeedRequirementDetails(const Train& train) {
  kind->text = train->_rewardType == RewardType::engine ? translated("ENGINE") : translated("COACH");
  icon->texture = pictureOf(train);
  titleName->text = translated(train->itemName);
  const int total = truncated(train->totalBlueprint);
  // The player may hold more blueprints than are needed. The count is capped, so 12 of 10 reads
  // "10/10".
  const int collected = std::min(MainController::builderData->GetBuilderData(train->id)->havingBluePrint, total);
  bluePrintData->text = text(collected) + "/" + text(total);
}

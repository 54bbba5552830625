// What all of the career asks about the week, the player's trains and the cities.
#pragma once

#include "career/GameDataForCareerLevel.h"

class CareerWeekClassData;
class TrainBuilderRequirements;

namespace career {

using Day = Shared<GameDataForCareerWeekDays>;
using Level = Shared<GameDataForCareerLevel>;
using Stops = List<Shared<StationListClass>>;
using Train = Ref<TrainBuilderRequirements>;

// Uniform in [from, to); `from` if the range is empty.
inline int draw(int from, int to) { return to <= from ? from : rng().integer(from, to); }

// The week ------------------------------------------------------------------------------------------------------------
List<Day>& week();
void saveWeek();
Day today();  // the first trip that is not played, else the first day; null in an empty week
Ref<CareerWeekClassData> chapterOfTheWeek();
// Makes the chapter the week's, and has its generator lay the week out.
void generateWeek(const CareerWeekClassData& chapter);

// Trains --------------------------------------------------------------------------------------------------------------
// A type without a catalogue entry is a part of the train set Train_18, and stands for that.
Train trainOf(TrainEngine engine);
Train trainOf(TrainCoach coach);
bool isOwned(const Train& train);
Asset<Texture> pictureOf(const Train& train);
float conditionOf(const Train& train);  // 0 to 1
std::string nameInCapitals(TrainEngine engine);

// The members of the list that the player owns, in order.
template <class Type>
List<Type> owned(List<Type> types) {
  std::erase_if(types, [](Type type) { return !isOwned(trainOf(type)); });
  return types;
}

// Cities --------------------------------------------------------------------------------------------------------------
int stationIdOf(StationName city);
std::string cityInCapitals(int stationId);  // in the player's language

}  // namespace career

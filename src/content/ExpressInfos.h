// The express catalogue: the named services, and the types that they run as.
#pragma once

#include "content/IconInfoController.h"
#include "content/Vocabulary.h"

struct GameDataForCareerLevel;

ENUM(ExpressTypeEnum, None, Rajdhani, Shatabdi, GaribRath, Gatimaan, Mahamana, Humsafar, Duronto, Double_Decker,
     Jan_Shatabdi, Tejas, Palace_on_Wheels, Deccan_Odyssey, passenger_express, vande_bharat)

class ExpressType : public Component {
 public:
  Ref<IconInfoController> iconInfoController;
  List<TrainCoach> trainCoaches;
  Color expressColor;
  float minimumCompartment = 0;  // the fewest coaches it runs with
  List<Asset<Texture>> expressBoard;
  ExpressTypeEnum expressTypeEnum = ExpressTypeEnum::None;

  DESCRIBED(ExpressType)
};

class ExpressData : public Component {
 public:
  int expressId = 0;
  List<std::string> expressNumber;  // a train number for each direction
  std::string expressName;
  List<std::string> connectingStations;
  List<StationName> stationList;
  List<TrainEngine> trainEngines;
  Ref<ExpressType> expressTypeData;

  DESCRIBED(ExpressData)
};

class ExpressInfos : public Component {
 public:
  List<Ref<ExpressData>> expressDatas;
  List<Ref<ExpressType>> expressType;
  // Candidate trips that the career's generators make from the services.
  List<Shared<GameDataForCareerLevel>> allLevelDatasGeneration;

  Ref<ExpressData> GetExpressColor(const std::string& expressNumber) const;

  DESCRIBED(ExpressInfos)
};

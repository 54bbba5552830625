// The story events of the game. Saves and season levels name them.
#pragma once

#include "platform/platform.h"

ENUM(EventEnum, none, chainPull, maintenance, filmShoot, perganentLady, animalCrossing, trainingDay, oxygenCylinder,
     speedLimitTest, prologue, rewardDay, packageDelivery, epilogue, chainPullEventSeason, inauguration,
     maintenanceSeason, couplingEvent, Tourists, Himalayan_Bikes_Transport, Dam_Transport, Cricket_Bat,
     Avalanche_Rescue, People_Rescue, Snow_Way_Out, Snow_Leopard, Army_Transport, Dam_Turbine_Transport, Brake_Failure,
     gameStartHelp, speedLimitHelp, doorEvent, DeliverJCBToQuary, FirstdeliveryQuarryToCementFactory, FactoryToSurat,
     DrivefromSuratToSOU, MapIntro, RewardCollect, AfterCollect, HitPlay, Explanation_trade, Connecting_Track,
     CementDeliver, CollectReward, TrackToSOU, DeliverRollerCoasterToPark, DeliverKidsThemedPropsToPark,
     DeliverTurbineToDam, DeliverCraneToDam, DeliverTunnelBoringMachineToDam, PaperKites, KerosenePetrochemical,
     SeaplaneGoods, TurfGrassRollGianttree, SeatTvscreenBlackscreen, MoteraFinalSequence, BollywoodFirstRide,
     BollywoodSecondRide, PolyesterTextile, FuelKerosenePetroleum, WoodenBasket, AnchorEvent, SmallBoatsEvent,
     ALPAssignMenuEvent, SOULayingFoundation, ManagerAssignEvent, SeaplaneGoodsTrade, SOU)

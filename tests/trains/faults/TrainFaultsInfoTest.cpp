/*
 * Checks how faults are given to parts of the player's engine and coaches, how they are counted
 * and how they show in the cab. The tests find a vehicle's part in the builder data, change its
 * servicing value or its fault list there, and then ask the shared fault object what it reports.
 * Both are reached through MainController's statics, so a trip has to be prepared before a helper
 * is used.
 */
#include "trains/faults/TrainFaultsInfo.h"

#include "core/records/BuilderData.h"
#include "platform/motion/ClipPlayer.h"
#include "trains/parts/WiperAnim.h"
#include "trip/cab/InTheCab.h"

namespace {

using enum FaultAffectedItem;

struct Faults : InTheCab {
  static TrainFaultsInfo& faults() { return *MainController::trainFaultsInfo; }
  static int engineId() { return MainController::_gameData->engine_id; }
  static List<ServicingRequirementData>& partsOf(int id) {
    return MainController::builderData->GetBuilderData(id)->_servicingRequirementData;
  }
  // Throws when the vehicle has no such part, so that a wrong pairing of item and vehicle stops
  // the test with the part's name.
  static ServicingRequirementData& partOf(int id, TrainPartServiceDetails part) {
    auto found = std::ranges::find(partsOf(id), part, &ServicingRequirementData::_servicingId);
    if (found == partsOf(id).end()) throw Error("no part " + nameOf(part));
    return *found;
  }
};

TEST_F(Faults, EveryItemCanFailOnAPartThatItsVehicleHas) {
  ASSERT_TRUE(trip.prepare());
  EXPECT_EQ(faults().GetBuilderId(None), -1);
  EXPECT_FALSE(faults().IsAvailableIssue(None));
  for (FaultAffectedItem item : allOf<FaultAffectedItem>()) {
    if (item == None) continue;
    SCOPED_TRACE(nameOf(item));
    // The same question is asked again after the fault is added: 1 stands for a fault that is
    // absent, anything lower for one that is present.
    EXPECT_EQ(faults().GetAvailableAffectedRange(item), 1);
    partOf(faults().GetBuilderId(item), faults().GetAffectedFaultItem(item)->trainFaultsItem)
        .faultAffectedItem.add(item);
    EXPECT_TRUE(faults().IsAvailableIssue(item) && faults().CheckAvailableIssue_Not(item));
    EXPECT_LT(faults().GetAvailableAffectedRange(item), 1);
  }
  EXPECT_EQ(faults().GetBuilderId(TornSeats), MainController::_gameData->coach_id);
}

TEST_F(Faults, StrikeWornPartsOnlyAndAreNeverListedTwice) {
  ASSERT_TRUE(trip.prepare());
  partOf(engineId(), TrainPartServiceDetails::Brakes).servicingValue = 35;
  // Draws are random. With 300 of them all three brake faults have practically surely come up, so
  // the exact list below can be compared; each single draw may add one entry at most.
  for (int draw = 0; draw < 300; ++draw) {
    const int counted = faults().runTimeTrainFaults.count();
    faults().GetAffectedItems(engineId());
    ASSERT_LE(faults().runTimeTrainFaults.count(), counted + 1);
  }
  // A copy, because sorting the part's own list would change the data under test.
  List<FaultAffectedItem> present = partOf(engineId(), TrainPartServiceDetails::Brakes).faultAffectedItem;
  std::ranges::sort(present);
  EXPECT_EQ(present, (List<FaultAffectedItem>{Brake, BrakeLever, BrakePressure})) << "no failure above 15 percent";
  for (int part = 0; part < partsOf(engineId()).count(); ++part)
    EXPECT_EQ(TrainFaultsInfo::GetAffectedItemList(engineId(), part).count(),
              partsOf(engineId())[part]._servicingId == TrainPartServiceDetails::Brakes ? 3 : 0);
  EXPECT_EQ(faults().runTimeTrainFaults.count(), 2) << "a stiff handle does not count for the score";
  EXPECT_FALSE(
      faults().IsFaultAvailable({TrainPartServiceDetails::PowerUnit, TrainPartServiceDetails::Electrical_Engine}));
}

TEST_F(Faults, ThoseDrawnAtAStopLightTheirLampsAndDragTheWipers) {
  ASSERT_TRUE(readyToLeave());
  auto lampShows = [](int part) { return cab()._faultIndication[part].faultGlow->object().isActiveInScene(); };
  Ref<Image> wiperLamp = control(CabItemCategory::wiper).faultIndication[0];
  EXPECT_FALSE(wiperLamp->object().isActive());

  partOf(engineId(), TrainPartServiceDetails::Electrical_Engine).servicingValue = 0;
  // Draws until the wiper fault comes up, at most 30 times; if it never does, the lamp check below
  // fails.
  for (int stop = 0; stop < 30 && !faults().IsAvailableIssue(Wiper); ++stop) cab().start(faults().TrainFaultFetching());
  runSeconds(0.2f);
  EXPECT_TRUE(wiperLamp->object().isActive());
  EXPECT_FALSE(control(CabItemCategory::emergencybrake).faultIndication[0]->object().isActive());
  throttle(5);
  EXPECT_FALSE(lampShows(2)) << "the readout shows the throttle while it is moved";
  runSeconds(2.1f);
  EXPECT_EQ((std::array{lampShows(0), lampShows(1), lampShows(2)}), (std::array{false, false, true}));

  tap(CabItemCategory::wiper);
  WiperAnim& wiper = *Game::player->parent()->findBelow<WiperAnim>();
  // Kept as the reference for the last check: a faulty wiper starts slower than its set speed and
  // must change its pace within 130 seconds.
  const float firstStroke = wiper.anima->speed;
  EXPECT_LT(firstStroke, wiper._speed);
  EXPECT_TRUE(runUntil([&] { return wiper.anima->speed != firstStroke; }, 130));
}

}  // namespace

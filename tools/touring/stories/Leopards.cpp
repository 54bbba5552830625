/*
 * Follows the medical team to the leopards, then repeats a round of spotting, aiming and shooting
 * until enough leopards are spotted or the event reports. Aiming and shooting are direct calls on
 * the leopard and the mission; the canvas and button on screen only tell when to make them.
 */
#include "StoryTour.h"
#include "missions/leopards/SpawnLeopardEvent.h"
#include "platform/interface/Control.h"

namespace {

using Clinic = SpawnLeopardEvent;

const Stretch snowLeopards("snow-leopards", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Snow_Leopard);
  Clinic& mission = *currentMission<Clinic>();
  const auto films = [](Ref<VirtualCamera> camera) { return [=] { return VirtualCamera::chosen() == camera; }; };
  story.pictureWhen("train", films(mission.overallCamera), 0.5f);
  story.pictureWhen("arriving", films(mission.overallCamera), 4);
  story.pictureWhen("all", films(mission.karthickDoctorView1), 3);
  story.pictureWhen("close", films(mission.karthickDoctorView2), 3);
  story.pictureWhen("driving", mayDrive, 2);
  story.pictureWhen("aboard", films(mission.medicalTeamInTrainView), 3);
  story.pictureWhen("line", films(mission.spotAnimalCamera), 2);

  // Each leopard that shows itself, until the clinic is done.
  const auto offered = [&]() -> Ref<Leopard> {
    for (const Ref<SpawnLeopard>& place : mission.spawnLeopardMesh)
      for (const Ref<Leopard>& leopard : place->animals) {
        // A leopard counts only if it is in front of the camera and clear of the side edges: an x
        // of 0.05 is refused, 0.5 passes. Height is not tested. The first match in list order
        // wins, and null means there is none.
        const Vector3 seen = mission.cutsceneController->cutsceneCamera->worldToView(leopard->object().position());
        if (leopard->spotButtonCanvas->object().isActive() && seen.z > 0 && seen.x > 0.1f && seen.x < 0.9f)
          return leopard;
      }
    return nullptr;
  };
  while (mission.spotedLeopard < mission.minLeopardsToSpot) {
    // The report has to be a way out of this wait, or the round would hang if the event ended with
    // no leopard in view.
    story.pictureWhen("pin", [&] { return hasReport() || offered(); });
    if (hasReport()) break;
    // Asked again because the leopard may have left the view while the picture was taken; then
    // nothing is aimed.
    if (const Ref<Leopard> leopard = offered()) leopard->AimLeopard();
    story.pictureWhen(
        "telescope", [&] { return mission.shootBtn->isActiveInScene(); }, 1);
    mission.ShootLeopard();
    for (float later : {0.6f, 1.4f})
      story.pictureWhen(
          "flight", [] { return true; }, later);
    story.pictureWhen(
        "growl", [] { return true; }, 1.5f);
    story.pictureWhen(
        "glow", [&] { return mission.bulletCrossed; }, 0.4f);
  }
  story.pictureWhen("over", films(mission.medicalTeamInTrainView), 2);
  story.report("finished");
});

}  // namespace

// Lets the map's animals, birds and cars live in their areas. A map without stored areas builds them as it opens, which
// takes less time than reading them.
#pragma once

#include "mapview/life/RoamingArea.h"

// An area to build: a box, or a path.
struct RoamingAreaGenerateInput {
  Ref<BoxCollider> boxCollider;
  Ref<Terrain> terrain;        // for a box: where its points lie; may be null
  Ref<Collider> meshCollider;  // the same, if there is no terrain
  Ref<Spline> spline;
  List<Ref<MiniMapRoamingAI>> miniMapRoamingAIs;
  float distanceBetweenPoints = 5;  // for a path: the number of its points
  DESCRIBED_RECORD
};

class MinimapAIManager : public Component {
 public:
  static inline Ref<MinimapAIManager> instance;

  List<Ref<IAIRoamingArea>> aiRoamingAreas;
  List<RoamingAreaGenerateInput> roamingAreaGenerateInputs;

  void GeneratePoints();
  void StartAIs();
  void SetGeneratorsStatus(bool status);  // of the boxes and paths, which only the building needs
  Ref<IAIRoamingArea> GetAIRoamingArea(int hashCode) const;

  DESCRIBED(MinimapAIManager)

 protected:
  void onCreated() override;
  void onStart() override;
  void onFrame() override;
};

#include "missions/goods/GoodsTrain.h"

#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"

namespace stage {

int wagonCount() { return train().currentCoach->trainModel.count(); }
Ref<SceneObject> wagon(int number) { return train().currentCoach->trainModel[number]->object().child("model"); }

Ref<SceneObject> place(const Ref<SceneObject>& goods, int number) {
  const Ref<SceneObject> load = goods->copy(wagon(number)->child("load"));
  load->setLocalPosition({});
  load->setLocalRotation({});
  load->setActive(true);
  return load;
}

void showGuardsVan(bool shown) { train().currentCoach->trainModel.back()->object().setActive(shown); }

}  // namespace stage

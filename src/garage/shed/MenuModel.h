// The model of a train as the garage shows it: the child "MenuEngine" or "MenuCoach" of the train's package.
#pragma once

#include "garage/TrainBuilderRequirements.h"

// One group of a model's pieces, which grows into view as a whole.
class ShowParts : public Component {
 public:
  RequirementType _type = RequirementType::Shell;
  bool isCabin = false;     // its pieces begin at full size
  List<std::string> nodes;  // of the vehicle's body, for MenuModel; "" is the body itself
  List<Ref<SceneObject>> parts;

  void Init(bool isBought);
  void InitOption();  // shows all pieces at once; the game does not use it

  DESCRIBED(ShowParts)

 protected:
  void onCreated() override;
};

class PartsDetail : public Component {
 public:
  List<Ref<ShowParts>> parts;

  DESCRIBED(PartsDetail)
};

// Gives a copy of the menu model the body and the horns that the same package has for trips, so that no vehicle is
// described twice.
class MenuModel : public Component {
 public:
  // The body is that of the leading unit, or of the commonest coach of a rake.
  void assemble(const SceneObject& package);

  DESCRIBED(MenuModel)
};

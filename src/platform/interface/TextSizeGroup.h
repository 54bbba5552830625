// Neighbouring labels of one size: tabs, tiles and the cards of a list.
#pragma once

#include "platform/interface/Label.h"

namespace platform {

// Labels below it that were designed with the same sizes get the largest size at which all of them fit.
class TextSizeGroup : public Component {
 public:
  void apply();  // after every layout

  DESCRIBED(TextSizeGroup)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  struct Member {
    Ref<Label> label;
    float designedSize;
    // What fittingSize was computed for.
    std::string text;
    Vector2 box;
    float fittingSize = 0;
  };
  void collect();

  List<Member> members_;
  std::uint32_t tree_ = 0;  // version of the tree at the last collect()
};

void applyTextSizeGroups();

}  // namespace platform

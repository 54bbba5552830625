// Switches the map's small things off while the camera doesn't see them, so that they cost nothing.
#pragma once

#include "platform/drawing/VisibilityWatch.h"
#include "platform/platform.h"

class ICullableMember {
 public:
  virtual ~ICullableMember() = default;
  virtual void IsVisible() = 0;
  virtual void NotVisible() = 0;
  virtual Vector3 GetPosition() const = 0;
};

// On the camera's object.
class CullingManger : public Component {
 public:
  using Sphere = VisibilityWatch::Sphere;
  static constexpr int capacity = 10000;
  static inline Ref<CullingManger> instance;

  void AddMember(ICullableMember* member, Sphere boundingSphere);
  void RemoveMember(ICullableMember* member);
  void ClearMembers();  // the game does not use it

  DESCRIBED(CullingManger)

 protected:
  void onEnabled() override;
  void onFrame() override;

 private:
  VisibilityWatch _cullingGroup;
  List<Sphere> _bounds;  // sphere i belongs to member i
  List<ICullableMember*> _cullingMembers;
};

class BasicCullingMember : public Component, public ICullableMember {
 public:
  float radius = 1;

  void IsVisible() override { object().setActive(true); }
  void NotVisible() override { object().setActive(false); }
  Vector3 GetPosition() const override { return object().position(); }

  DESCRIBED(BasicCullingMember)

 protected:
  void onStart() override;
  void onDestroyed() override;
};

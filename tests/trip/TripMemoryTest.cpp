// What a trip holds once only, and what it keeps of the trips before it.
#include <gtest/gtest.h>

#include <set>

#include "platform/drawing/BatchedModel.h"
#include "trains/parts/Livery.h"
#include "trip/RunningTrip.h"

namespace {

// Checks what stays in memory from one trip to the next and what the coaches of a train share.
// Meshes are watched through weak pointers, which tell whether something still owns them without
// keeping them alive themselves.
std::weak_ptr<Mesh> meshOf(const std::string& vehicle) {
  return findTemplate("models/vehicles/" + vehicle + ".glb")->find<BatchedModel>()->near.shared();
}

TEST(TripMemory, ATripFreesTheTrainsOfTheOneBeforeButNotItsOwn) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP4}));
  const std::weak_ptr<Mesh> engine = meshOf("wap4"), coach = meshOf("lhb_generator");
  trip.game.leave();
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP7}));
  EXPECT_TRUE(engine.expired());
  // Both trains use the generator coach, so its mesh must be the very same object and not a second
  // copy.
  EXPECT_EQ(coach.lock(), meshOf("lhb_generator").lock());

  // Returning to the first engine shows that a vehicle can be loaded and driven again after it was
  // freed.
  trip.game.leave();
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP4}));
  EXPECT_TRUE(trip.startEngine());
}

TEST(TripMemory, CoachesInTheSameLiveryShareOneMaterial) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.coach = TrainCoach::LHB_Duronto}));
  std::set<const Material*> materials;
  std::set<const Texture*> textures;
  const List<Ref<Livery>> coaches = findAllInScenes<Livery>(Among::all);
  for (const Ref<Livery>& coach : coaches)
    for (const Ref<MeshRenderer>& part : coach->object().findAllBelow<MeshRenderer>(Among::all))
      for (const Asset<Material>& material : part->materials)
        if (material->texture() == coach->texture)
          materials.insert(material.get()), textures.insert(coach->texture.get());
  // These two checks give the last one its meaning: with one coach to a texture, separate
  // materials would pass too.
  ASSERT_GT(textures.size(), 1);
  ASSERT_GT(coaches.size(), textures.size());
  EXPECT_EQ(materials.size(), textures.size());
}

}  // namespace

/*
 * Keeps the trains of a path distinct and its parallel lists in step. path[i] and directions[i]
 * describe the same item, so Add(), removeTrains() and RemovePathItem() change both.
 */
#include "network/routing/PathType.h"

#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"

using namespace stage;

void PathDetails::makeDisticnt() {
  List<std::string> distinct;
  for (const std::string& name : trains)
    if (!distinct.contains(name)) distinct.add(name);
  trains = std::move(distinct);
}

void PathDetails::AddTrain(std::string name) {
  trains.add(std::move(name));
  makeDisticnt();
}

// stations is left out as well as the details, whereas copy assignment takes over everything.
PathType::PathType(const PathType& p)
    : path(p.path),
      directions(p.directions),
      items(p.items),
      isFullyFound(p.isFullyFound),
      final_station_id(p.final_station_id) {}

void PathType::Add(Ref<TrackItem> ti, Direction d) {
  path.add(ti);
  directions.add({d});
}

void PathType::removeTrains() {
  // Backwards, so that a removal does not shift the items still to be tested.
  for (int i = path.count() - 1; i >= 0; --i) {
    if (!path[i]->isTrainOrCoach()) continue;
    path.removeAt(i);
    directions.removeAt(i);
  }
}

void PathType::RemovePathItem(Ref<TrackItem> ti) {
  // Only the first occurrence goes; a path that runs through an item twice keeps the second.
  int i = path.indexOf(ti);
  if (i < 0) return;
  path.removeAt(i);
  directions.removeAt(i);
}

void PathType::copyToString() {
  for (const Ref<TrackItem>& item : path) items.add(item->id);
}

void PathType::copyFromString() {
  logNote("item count" + text(items.count()));
  path.clear();
  for (int i = 0; i < items.count(); ++i) {
    Ref<TrackItem> item = network().getItemFromID(items[i]);
    // An id that the network does not know is dropped, so path can end up shorter than items.
    if (!item) continue;
    logNote("i:" + text(i) + "  item:" + item->object().name());
    path.add(item);
  }
}

/*
 * Draws the railway as SVG text. The longest track serves as base line: a point is placed by its
 * distance along that track and its offset to the side, and the base line is cut into rows of 2500
 * m. Plan's constructor picks the base and makes the rows, then draw adds shapes to them, tracks
 * first and trains last, since later shapes cover earlier ones. Rows also note how far they reach
 * to the sides while shapes come in, and assemble needs those figures to set the rows below each
 * other, so it runs at the end.
 */
#include "NetworkPicture.h"

#include <cstdarg>

#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/ConnectingTrack.h"

namespace {

// Sideways is drawn about five times as large as lengthways, so that neighbouring tracks stay
// apart: 5 m aside make 16 pixels, 5 m along about 3. A full row is 2500 * 0.62 = 1550 pixels
// long.
constexpr float rowLength = 2500, along = 0.62f, aside = 3.2f, margin = 40;  // metres; pixels a metre; pixels
constexpr float widest = 90;  // metres to the side: of a branch only the beginning is drawn
constexpr float step = 20;    // between points of a curve, in metres

// Cuts the result at 599 characters, so text of unknown length, such as a row's shapes, is joined
// with + instead. A percent sign meant for the picture has to be written twice.
std::string format(const char* pattern, ...) {
  char line[600];
  va_list values;
  va_start(values, pattern);
  std::vsnprintf(line, sizeof line, pattern, values);
  va_end(values);
  return line;
}

class Plan {
 public:
  explicit Plan(const TrackManager& manager) : manager_(manager) {
    for (const Ref<TrackType>& track : manager.tracks)
      if (!base_ || track->track->length() > base_->length()) base_ = track->track;
    // One more than the whole rows, for the remainder: a base of 6000 m gets 3 rows. The manager
    // must have at least one track, or there is no base to measure.
    rows_.resize(static_cast<std::size_t>(base_->length() / rowLength) + 1);
  }

  std::string draw() {
    for (const Ref<TrackType>& track : manager_.tracks) stretch(*track->track, 0, track->track->length(), "track");
    for (const auto& connection : findAllInScenes<ConnectingTrack>())
      stretch(*connection->spline, 0, connection->spline->length(), "track");
    for (int i = 0; i < manager_.train_list.count(); ++i)
      if (const Ref<TrainController>& train = manager_.train_list[i]) drawWay(*train, colour(i));
    for (const Ref<TrackType>& track : manager_.tracks)
      for (const Ref<TrackItem>& item : track->track_items) drawItem(*item);
    for (int i = 0; i < manager_.train_list.count(); ++i)
      if (const Ref<TrainController>& train = manager_.train_list[i]) drawTrain(train, colour(i));
    return assemble();
  }

 private:
  struct Place {
    float along, aside;
  };
  struct Row {
    std::string shapes;
    float left = 0, right = 0;  // how far it reaches to the sides
  };

  // Steps of 137 degrees keep trains next to each other in the list apart in hue: 0, 137, 274, 51.
  // The way and the train match because draw passes the same index for both.
  static std::string colour(int train) { return format("hsl(%d,75%%,40%%)", train * 137 % 360); }

  // The offset is measured along the horizontal direction square to the base, so differences in
  // height drop out. For a base running towards +z, a point on the +x side gets a positive offset
  // and is drawn lower.
  Place placeOf(Vector3 point) const {
    float distance = base_->nearestTo(point);
    Spline::Sample nearest = base_->sampleAt(distance);
    return {distance, dot(point - nearest.position, normalized(cross({0, 1, 0}, nearest.direction)))};
  }
  Row& rowOf(Place place) {
    // The limit keeps a place at the very end of the base within the last row.
    Row& row = rows_[std::min(static_cast<std::size_t>(place.along / rowLength), rows_.size() - 1)];
    row.left = std::min(row.left, place.aside);
    row.right = std::max(row.right, place.aside);
    return row;
  }
  // Measures from the start of the other place's row, so a line that crosses into the next row
  // runs on past the edge. From 2490 m to 2510 m it goes from 1583.8 to 1596.2, not back to 46.2.
  static float x(Place place, Place inRowOf) {
    return margin + (place.along - std::floor(inRowOf.along / rowLength) * rowLength) * along;
  }

  void line(Vector3 from, Vector3 to, const std::string& look) {
    Place a = placeOf(from), b = placeOf(to);
    // Returns before rowOf is called, so that a far branch does not widen the row.
    if (std::abs(b.aside) > widest) return;
    rowOf(a).shapes += format("<line x1='%.1f' y1='%.1f' x2='%.1f' y2='%.1f' %s/>", x(a, a), a.aside * aside, x(b, a),
                              b.aside * aside, look.c_str());
  }
  void stretch(const Spline& spline, float from, float to, const std::string& look) {
    std::string style = look == "track" ? "class='track'" : look;
    // Works in both directions, as blend runs from the first value to the second: 130 to 80
    // becomes two pieces, by way of 105. Short stretches still get one piece.
    int pieces = std::max(1, static_cast<int>(std::abs(to - from) / step));
    for (int i = 0; i < pieces; ++i)
      line(spline.positionAt(blend(from, to, static_cast<float>(i) / static_cast<float>(pieces))),
           spline.positionAt(blend(from, to, static_cast<float>(i + 1) / static_cast<float>(pieces))), style);
  }

  void drawWay(const TrainController& train, const std::string& colour) {
    if (!train.pathFinder || !train.pathFinder->selected_path) return;
    const PathType& way = *train.pathFinder->selected_path;
    Ref<Spline> track = train.current_track;
    float from = train.current_position;
    for (int i = 0; i < way.path.count(); ++i) {
      // What the train has passed is left out; the first stretch begins at the train itself.
      if (way.directions[i].isCrossed) continue;
      const TrackItem& item = *way.path[i];
      std::string look = format("stroke='%s' stroke-opacity='0.5' stroke-width='%d'", colour.c_str(),
                                way.directions[i].isCleared ? 9 : 3);
      // An item on the same track ends a stretch of it. An item on another track means a change,
      // so the connecting track is drawn whole, and the next stretch begins at that item.
      if (item.connected_track == track)
        stretch(*track, from, item.track_position, look);
      else if (item._connectingTrack && item._connectingTrack->spline != track)
        stretch(*item._connectingTrack->spline, 0, item._connectingTrack->spline->length(), look);
      track = item.connected_track;
      from = item.track_position;
    }
  }

  void drawItem(const TrackItem& item) {
    Place place = placeOf(item.connected_track->positionAt(item.track_position));
    Row& row = rowOf(place);
    float middle = x(place, place), height = place.aside * aside;
    if (item.trackItemType == TrackItemType::Signal && item._signalController) {
      // Indexed by the signal's state, so the order must follow the values of SignalState, and a
      // new state needs a colour here.
      static constexpr const char* colours[] = {"#d22", "#f5b400", "#1a3"};
      bool forward = item._signalController->direction == Direction::forward;
      // Forward signals sit above their track and point right, the others below and point left. At
      // height 0 a forward one spans -13 to -3, with its tip at -8.
      float point = forward ? 9.0f : -9.0f, top = height + (forward ? -8.0f : 8.0f);
      row.shapes +=
          format("<path d='M%.1f %.1fl0 10l%.1f -5z' fill='%s'><title>%s</title></path>", middle, top - 5, point,
                 colours[static_cast<int>(item._signalController->actualState)], item.object().name().c_str());
    } else if (item.trackItemType == TrackItemType::station) {
      Ref<PlatformController> platform = item.object().find<PlatformController>();
      // Skips the forward platform, so a stop with one for each direction is named once.
      if (platform->direction == Direction::forward) return;
      row.shapes += format("<text x='%.1f' y='%.1f' class='platform'>%s</text>", middle, height + 3,
                           item.object().parent()->name().c_str());
    } else if (item.trackItemType == TrackItemType::block) {
      row.shapes += format("<text x='%.1f' y='%.1f' class='platform'>%s</text>", middle, height + 16,
                           item.object().name().c_str());
    }
  }

  void drawTrain(const Ref<TrainController>& train, const std::string& colour) {
    for (Ref<TrainUnit> unit = train; unit; unit = unit->behind()) {
      Vector3 middle = unit->object().position(), half = unit->object().forward() * 10.0f;
      line(middle - half, middle + half, "stroke='" + colour + "' stroke-width='7'");
    }
    Place place = placeOf(train->object().position());
    std::string title = train->object().name();
    if (train->current_speed == 0 && train->pathFinder && train->pathFinder->dependantTrain)
      title += " waits for " + train->pathFinder->dependantTrain->object().name();
    // Along the train, so that the signal before it stays in sight.
    bool forward = train->direction == Direction::forward;
    // Forward trains have the text to their left, ending here, and the others to their right. The
    // limits leave it room within the row: a forward train at 60 gets a text that ends at 170.
    float left = std::clamp(x(place, place), forward ? 170.0f : 0, rowLength * along - (forward ? 0 : 100));
    rowOf(place).shapes += format("<text x='%.1f' y='%.1f' class='train' fill='%s' text-anchor='%s'>%s</text>", left,
                                  place.aside * aside - 6, colour.c_str(), forward ? "end" : "start", title.c_str());
  }

  std::string assemble() const {
    std::string text =
        "<text x='40' y='20' font-size='12'>Each train has its colour. Thin: reserved for it. Broad: cleared for it. "
        "Triangles: signals, pointing the way of their trains.</text>\n";
    float y = 10;
    for (const Row& row : rows_) {
      // The left reach is zero or negative, so subtracting it moves the row down. With -10 and 5 m
      // the first row's base line is at 10 + 40 + 32 = 82, and the next row starts from 82 + 16 +
      // 40 = 138.
      y += margin - row.left * aside;
      text += format("<g transform='translate(0 %.1f)'>", y) + row.shapes + "</g>\n";
      y += row.right * aside + margin;
    }
    // Made after the rows because the picture's height is the y they ended at.
    return format(
               "<svg xmlns='http://www.w3.org/2000/svg' width='%.0f' height='%.0f' font-family='sans-serif'>"
               "<style>.track{stroke:#888;stroke-width:1.2}.platform{font-size:10px;fill:#555;"
               "stroke:#fbfaf6;stroke-width:3;paint-order:stroke}"
               ".train{font-size:11px;font-weight:bold}</style><rect width='100%%' height='100%%' fill='#fbfaf6'/>\n",
               rowLength * along + 4 * margin, y) +
           text + "</svg>\n";
  }

  const TrackManager& manager_;
  Ref<Spline> base_;
  std::vector<Row> rows_;
};

}  // namespace

// A Plan serves one drawing: its rows keep their shapes, so drawing twice would double them.
std::string drawNetwork(const TrackManager& manager) { return Plan(manager).draw(); }

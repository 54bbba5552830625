// Curved lines between the rectangles of a world canvas, for layouts that show linked nodes. The game does not use
// them.
#pragma once

#include "platform/platform.h"

namespace platform {
class LineRenderer;
}

ENUM(ConnectionDirection, North, East, South, West, Polar)

// One end of a line.
struct ConnectionPoint {
  Color color;
  ConnectionDirection direction = ConnectionDirection::North;  // the edge that the line leaves from
  float position = 0;  // -1 to 1 along that edge; for Polar, half turns clockwise from the top
  float weight = 1;    // the control point's distance from the end, in world units
  Vector3 p, c;        // the end and its control point, in the world

  void Reset() { *this = {}; }
  void CalculateVectors(Ref<Rectangle> rect);
  DESCRIBED_RECORD
};

// A point of the cubic Bezier curve between two ends, or its first or second derivative.
Vector3 bezierPoint(const ConnectionPoint& from, const ConnectionPoint& to, float t, int derivative = 0);

// A line that follows its two rectangles. It draws with the LineRenderer of its object.
class Connection : public Component {
 public:
  static constexpr int minResolution = 2, maxResolution = 20, avgResolution = 20;

  List<Ref<Rectangle>> target{nullptr, nullptr};
  List<ConnectionPoint> points{{}, {}};
  int resolution = avgResolution;  // vertices
  bool updateLine = true;

  bool isValid() const { return target[0] && target[1]; }
  bool Match(Ref<Rectangle> start, Ref<Rectangle> end) const;  // in either order
  bool Contains(Ref<Rectangle> rect) const { return GetIndex(rect) >= 0; }
  int GetIndex(Ref<Rectangle> rect) const { return rect ? target.indexOf(rect) : -1; }
  void SetTargets(Ref<Rectangle> t1, Ref<Rectangle> t2);

  void OnValidate();          // after its fields were edited: the next three
  void OrganizeTransforms();  // puts the ends in the order of their names
  void UpdateName();
  void UpdateCurve();

  DESCRIBED(Connection)

 protected:
  void onFrame() override;

 private:
  std::array<std::uint32_t, 2> targetVersions() const;

  std::optional<std::array<std::uint32_t, 2>> drawnVersions;  // of the targets' transforms
};

// Holds all connections. It makes itself when it is first needed.
class ConnectionManager : public Component {
 public:
  Ref<Connection> connectionPrefab;  // optional
  List<Ref<Connection>> connections;

  static ConnectionManager& Instance();

  static Ref<Connection> CreateConnection(Ref<Rectangle> t1, Ref<Rectangle> t2);
  static void AddConnection(Ref<Connection> c);
  static void RemoveConnection(Ref<Connection> c);
  static Ref<Connection> FindConnection(Ref<Rectangle> t1, Ref<Rectangle> t2);
  static List<Ref<Connection>> FindConnections(Ref<Rectangle> rect);
  static void HideConnections(bool hide, Ref<Connection> ignoreConnection);
  static void ChangeConnectionColor(Ref<Rectangle> rect, Color colour);
  static void ChangeConnectionColor(Ref<Rectangle> r1, Ref<Rectangle> r2, Color colour);
  static void SortConnections();   // by name
  static void CleanConnections();  // destroys those that lack an end, and hides the rest

  DESCRIBED(ConnectionManager)

 private:
  static List<Ref<Connection>>& existing();  // the list, without its destroyed entries

  static inline Ref<ConnectionManager> instance;
};

// Draws lines that stay where they were drawn.
class NodeConnection : public Component {
 public:
  struct Lines {
    List<ConnectionPoint> points{{}, {}};
  };

  List<Ref<SceneObject>> lineObjects;
  List<Lines> lines;

  void DrawNodeConnection(Ref<Rectangle> startpoint, Ref<Rectangle> endPoint);

  DESCRIBED(NodeConnection)
};

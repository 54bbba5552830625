/*
 * Moves all walkers once a frame. Each turn builds at most one tile of a waiting surface, prepares
 * the walkers, updates the Detour crowds in which someone is under way, and copies the results
 * back to the objects. Every surface has a crowd of its own, in its own space, so a way across
 * surfaces is walked in stretches: to a link, over it without a crowd, then a new search from the
 * far side. The counter grounds_ ties this together: it rises whenever surfaces, grounds or links
 * change, and so tells walkers and cached link ends to look again.
 */
#include <algorithm>

#include "platform/basics/Log.h"
#include "platform/scene/Frame.h"
#include "platform/space/WalkingInternal.h"

namespace platform {

namespace {

// After all that moves coaches, before what looks at people.
const bool registered = atPhase(Phase::animation, [] { Walking::all().step(); });

// How far from the ground someone or something may be and still count as on it.
constexpr Vector3 underFoot{0.5f, 0.5f, 0.5f}, nearGoal{1, 1, 1};
constexpr float arrived = 0.1f;

Vector3 vector(const float* numbers) { return {numbers[0], numbers[1], numbers[2]}; }
float flatDistance(Vector3 a, Vector3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

// Adds up the flat distances from the agent over the corners the crowd knows, then straight on to
// the target. An agent at (0, 0, 0) with corners (3, 0, 4) and (3, 0, 10), the last being the
// target, has 5 + 6 + 0 = 11 to go. The crowd keeps only the next few corners, so on a long
// winding path this is an estimate that comes out short.
float remainingPath(const dtCrowdAgent& agent) {
  Vector3 at = vector(agent.npos);
  float length = 0;
  for (int i = 0; i < agent.ncorners; ++i) {
    Vector3 corner = vector(&agent.cornerVerts[i * 3]);
    length += flatDistance(at, corner);
    at = corner;
  }
  return length + flatDistance(at, vector(agent.corridor.getTarget()));
}

}  // namespace

Walking& Walking::all() {
  static Walking& only = *new Walking;  // walkers may outlive the program's other statics
  return only;
}

// One turn ------------------------------------------------------------------------------------------------------------

void Walking::step() {
  // Comes first, so that walkers can enter a finished ground in this same turn.
  buildSurfaces();
  float seconds = frameTime();
  // Cleared before prepare(), which sets it again for surfaces where somebody isn't standing.
  for (WalkSurface* surface : surfaces_) surface->moving_ = false;
  for (Walker* walker : walkers_) prepare(*walker);
  // With no time passing, ways are still asked for, but nothing moves.
  if (seconds <= 0) return;
  for (WalkSurface* surface : surfaces_)
    if (surface->moving_) surface->ground_->crowd().update(seconds, nullptr);
  for (Walker* walker : walkers_) follow(*walker, seconds);
}

// Surfaces ------------------------------------------------------------------------------------------------------------

void Walking::add(WalkSurface& surface) {
  surfaces_.add(&surface);
  ++grounds_;
}

void Walking::remove(WalkSurface& surface) {
  ++grounds_;
  surfaces_.remove(&surface);
  waiting_.remove(&surface);
  clear(surface);
}

void Walking::add(WalkLink& link) {
  links_.add(&link);
  ++grounds_;
}

void Walking::remove(WalkLink& link) {
  links_.remove(&link);
  ++grounds_;
}

void Walking::build(WalkSurface& surface) {
  // Taken out first, so that a surface waits only once; asking again sends it to the end of the
  // queue.
  waiting_.remove(&surface);
  waiting_.add(&surface);
}

void Walking::buildSurfaces() {
  if (waiting_.empty()) return;
  WalkSurface& surface = *waiting_.takeFirst();
  if (surface.buildWhenShown_) surface.takeInGround();  // by now all that it holds is there too
  // An unfinished surface goes back to the front, so one ground is completed before the next is
  // begun.
  if (!surface.nextGround_->buildMore()) return waiting_.insertAt(0, &surface);
  if (surface.nextGround_->empty()) logWarning(surface.object().path() + " has no ground to walk on");
  // Has to come before the swap: leave() removes each agent from the crowd of the ground it was
  // added to.
  clear(surface);
  surface.ground_ = std::exchange(surface.nextGround_, nullptr);
  ++grounds_;
}

// Whoever walks there has to look for ground again.
void Walking::clear(WalkSurface& surface) {
  for (Walker* walker : walkers_) {
    if (walker->surface_ != &surface) continue;
    leave(*walker);
    // Needed because enter() also clears a surface to enlarge its crowd, and grounds_ doesn't rise
    // then.
    walker->groundsSeen_ = -1;
  }
}

std::optional<Walking::Spot> Walking::spotAt(Vector3 point, Vector3 reach, const WalkSurface* only) {
  std::optional<Spot> best;
  float nearest = INFINITY;
  for (WalkSurface* surface : surfaces_) {
    if (!surface->ground_ || (only && surface != only)) continue;
    Vector3 local = surface->toGround(point);
    auto found = surface->ground_->nearest(local, reach);
    // Distances measured in different surfaces can be compared, because their spaces differ from
    // the world only by a shift and a rotation. The point returned stays in its surface's space.
    if (!found || distance(found->point, local) >= nearest) continue;
    nearest = distance(found->point, local);
    best = Spot{*found, surface};
  }
  return best;
}

// Ways ----------------------------------------------------------------------------------------------------------------

// Where the links lead at this moment. Many ways are searched in a row, while the doors stay where they are.
const std::vector<Walking::LinkEnds>& Walking::linkEnds() {
  // Folds everything the ends depend on into one number. With grounds_ 2, one surface at version 3
  // and one open link whose points are at versions 5 and 7, it is ((2 * 31 + 3) * 31 + 5) * 31 + 7
  // = 62627. A closed link adds two zeros, so opening it normally changes the number too.
  std::uint64_t state = static_cast<std::uint64_t>(grounds_);
  auto add = [&](std::uint32_t version) { state = state * 31 + version; };
  for (WalkSurface* surface : surfaces_) add(surface->object().placeVersion());
  for (WalkLink* link : links_) {
    bool open = link->activated && link->from && link->to;
    add(open ? link->from->placeVersion() : 0);
    add(open ? link->to->placeVersion() : 0);
  }
  if (std::exchange(linkEndsState_, state) == state) return linkEnds_;
  linkEnds_.clear();
  for (WalkLink* link : links_) {
    if (!link->activated || !link->from || !link->to) continue;
    auto from = spotAt(link->from->position(), nearGoal), to = spotAt(link->to->position(), nearGoal);
    // A link with no ground near one of its points is left out until the number above changes.
    if (from && to) linkEnds_.push_back({link, *from, *to});
  }
  return linkEnds_;
}

// The shortest way over links, as the crow flies between them. Searched from the goal, so that the first step comes
// last.
std::optional<Walking::FirstStep> Walking::wayBetween(const Spot& start, const Spot& goal) {
  // A step without a link means that the goal can be walked to directly; nullopt means that there
  // is no way at all.
  if (start.joins(goal)) return FirstStep();
  struct Step {
    const Spot *near, *far;  // ends of the link, as one walks
    FirstStep step;
    float length = INFINITY;  // from the near end to the goal
    bool done = false;
  };
  std::vector<Step> steps;
  // A link open both ways gives two steps, one for each direction. They point into linkEnds_,
  // which has to stay unchanged during the search.
  for (const LinkEnds& ends : linkEnds()) {
    steps.push_back({&ends.from, &ends.to, {ends.link, false}});
    if (ends.link->bothWays) steps.push_back({&ends.to, &ends.from, {ends.link, true}});
  }
  auto away = [](const Spot& a, const Spot& b) {
    return distance(a.surface->toWorld(a.point), b.surface->toWorld(b.point));
  };
  // Shortens the steps that come out on the spot's island: the length from the spot to the goal,
  // plus the walk from the far end to the spot, plus the link itself.
  auto reachFrom = [&](const Spot& spot, float length) {
    for (Step& step : steps)
      if (step.far->joins(spot))
        step.length = std::min(step.length, length + away(*step.far, spot) + away(*step.near, *step.far));
  };
  reachFrom(goal, 0);
  std::optional<FirstStep> best;
  // Dijkstra's algorithm, which ends once no open step is shorter than the best whole way. If a
  // step of length 12 begins 5 from the start, shortest is 17: a step of length 14 is still tried,
  // as it may begin only 2 away, but one of 18 can't win.
  for (float shortest = INFINITY;;) {
    Step* next = nullptr;
    for (Step& step : steps)
      if (!step.done && step.length < shortest && (!next || step.length < next->length)) next = &step;
    if (!next) return best;
    next->done = true;
    if (next->near->joins(start) && next->length + away(start, *next->near) < shortest) {
      shortest = next->length + away(start, *next->near);
      best = next->step;
    }
    reachFrom(*next->near, next->length);
  }
}

// Gives none only when the walker itself has no ground under it; a goal far from all ground still
// counts as partial. The walker isn't changed.
WalkPath Walking::pathTo(const Walker& walker, Vector3 point) {
  auto start = spotAt(walker.object().position(), underFoot), goal = spotAt(point, nearGoal);
  if (!start) return WalkPath::none;
  return goal && wayBetween(*start, *goal) ? WalkPath::complete : WalkPath::partial;
}

// Sets out for the next link, or for the destination. What can't be reached is approached as far as the surface goes.
void Walking::findWay(Walker& walker) {
  // Set before the search, so that prepare() doesn't start it again each frame while the crowd
  // works on the path.
  walker.asked_ = true;
  walker.nearest_ = INFINITY;
  walker.hindered_ = 0;
  WalkSurface& surface = *walker.surface_;
  auto start = spotAt(walker.object().position(), underFoot, &surface), goal = spotAt(walker.destination_, nearGoal);
  auto first = start && goal ? wayBetween(*start, *goal) : std::nullopt;
  walker.link_ = first ? first->link : nullptr;
  walker.toLink_ = first && first->link;
  walker.back_ = first && first->back;
  // Remembered so that walk() notices when the link's point moves away, as with a door on a moving
  // coach.
  if (walker.link_) walker.linkEnd_ = (walker.back_ ? walker.link_->to : walker.link_->from)->position();

  Vector3 end = surface.toGround(walker.link_ ? walker.linkEnd_ : walker.destination_);
  auto spot = surface.ground_->nearest(end, nearGoal);
  if (!spot) {
    // Reaches as far as the walker's own place, so the ground it stands on is within the search.
    // With the end 30 away, it looks 30 in each direction.
    float far = distance(end, surface.toGround(walker.object().position()));
    spot = surface.ground_->nearest(end, {far, far, far});
  }
  if (!spot || !surface.ground_->crowd().requestMoveTarget(walker.agent_, spot->polygon, &spot->point.x)) stop(walker);
}

// Being somewhere -----------------------------------------------------------------------------------------------------

void Walking::add(Walker& walker) {
  walkers_.add(&walker);
  enter(walker);
}

void Walking::remove(Walker& walker) {
  walkers_.remove(&walker);
  // Leaving first clears the surface and the crossing, so stop() doesn't enter the walker again.
  leave(walker);
  stop(walker);
}

void Walking::enter(Walker& walker) {
  leave(walker);
  SceneObject& object = walker.object();
  walker.lastPlace_ = object.position();
  // Noted even if no ground is found; prepare() then tries again only when grounds_ changes or the
  // object is moved.
  walker.groundsSeen_ = grounds_;
  // The old path belonged to the agent just removed. The destination is kept, and the way to it is
  // searched from here.
  if (walker.state_ == Walker::State::walking) walker.state_ = Walker::State::pending;
  walker.asked_ = false;
  auto spot = spotAt(walker.lastPlace_, underFoot);
  if (!spot) return;
  WalkSurface& surface = *spot->surface;
  // getAgentCount() is the crowd's capacity, not the number of agents in use; people_ counts
  // those. When full, everybody leaves before the crowd is enlarged, since their agent numbers
  // belong to the old one.
  if (surface.people_ == surface.ground_->crowd().getAgentCount()) {
    clear(surface);
    surface.ground_->enlargeCrowd();
  }
  dtCrowdAgentParams params{};
  params.radius = walker.radius;
  params.height = 0.9f;
  params.maxAcceleration = 8;
  params.collisionQueryRange = 2.5f;
  params.pathOptimizationRange = 7.5f;
  walker.agent_ = surface.ground_->crowd().addAgent(&spot->point.x, &params);
  walker.surface_ = surface;
  ++surface.people_;
  object.setPosition(walker.lastPlace_ = surface.toWorld(spot->point));
  // Read back because prepare() compares exactly: if the object reported even a slightly different
  // position, it would seem moved by others.
  walker.lastPlace_ = object.position();
}

void Walking::leave(Walker& walker) {
  if (walker.surface_) {
    walker.surface_->ground_->crowd().removeAgent(walker.agent_);
    --walker.surface_->people_;
  }
  walker.surface_ = nullptr;
  walker.agent_ = -1;
  walker.crossing_ = false;
  walker.velocity_ = {};
}

void Walking::stop(Walker& walker) {
  walker.state_ = Walker::State::standing;
  walker.remaining_ = 0;
  walker.velocity_ = {};
  // The state is already standing, so enter() only looks for ground where the object is and
  // doesn't take the destination up again.
  if (walker.crossing_) return enter(walker);
  if (!walker.surface_) return;
  dtCrowd& crowd = walker.surface_->ground_->crowd();
  crowd.resetMoveTarget(walker.agent_);
  dtCrowdAgent& agent = *crowd.getEditableAgent(walker.agent_);
  // Without this the agent would keep the speed it had and drift on after stopping.
  for (float* speed : {agent.vel, agent.nvel, agent.dvel}) std::fill_n(speed, 3, 0.0f);
}

// Walking -------------------------------------------------------------------------------------------------------------

void Walking::prepare(Walker& walker) {
  if (walker.crossing_) return;
  bool movedByOthers = walker.object().position() != walker.lastPlace_;
  if (movedByOthers || (!walker.surface_ && walker.groundsSeen_ != grounds_)) enter(walker);
  if (!walker.surface_) return;
  if (walker.state_ == Walker::State::pending && !walker.asked_) findWay(walker);

  dtCrowdAgentParams& params = walker.surface_->ground_->crowd().getEditableAgent(walker.agent_)->params;
  params.maxSpeed = walker.speed;
  params.radius = walker.radius;
  // Read after findWay(), which may have stopped the walker.
  bool standing = walker.state_ == Walker::State::standing;
  // Who stands is walked around and needn't look.
  params.updateFlags = standing ? 0 : DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_OPTIMIZE_VIS;
  walker.surface_->moving_ |= !standing;
}

void Walking::follow(Walker& walker, float seconds) {
  if (walker.crossing_) return cross(walker, seconds);
  if (!walker.surface_) return;
  if (walker.state_ != Walker::State::standing) walk(walker, seconds);
  // Asked again because walk() may have left the surface for a link. Standing walkers go on from
  // here as well, so a moving surface carries them along.
  if (!walker.surface_ || walker.crossing_) return;
  const dtCrowdAgent& agent = *walker.surface_->ground_->crowd().getAgent(walker.agent_);
  moveTo(walker, walker.surface_->toWorld(vector(agent.npos)), walker.surface_->object().rotation() * walker.velocity_,
         seconds);
}

void Walking::walk(Walker& walker, float seconds) {
  const dtCrowdAgent& agent = *walker.surface_->ground_->crowd().getAgent(walker.agent_);
  if (agent.targetState == DT_CROWDAGENT_TARGET_FAILED) return stop(walker);
  // Until the crowd has found the path, the walker stays pending and keeps its old figures.
  if (agent.targetState == DT_CROWDAGENT_TARGET_VALID) walker.state_ = Walker::State::walking;
  if (walker.state_ != Walker::State::walking) return;
  walker.velocity_ = vector(agent.vel);
  walker.remaining_ = remainingPath(agent);

  if (!walker.toLink_) {
    if (!hasCome(walker, std::max(walker.stoppingDistance, arrived), seconds)) return;
    float remaining = walker.remaining_;
    stop(walker);
    // stop() sets the distance to 0. It is put back when the walker ended within its stopping
    // distance: with a stopping distance of 2 and 1.8 to go, 1.8 remains.
    if (remaining <= walker.stoppingDistance) walker.remaining_ = remaining;
    return;
  }
  Ref<SceneObject> end = walker.link_ ? (walker.back_ ? walker.link_->to : walker.link_->from) : nullptr;
  bool asBefore =
      end && walker.link_->active() && walker.link_->activated && distance(end->position(), walker.linkEnd_) <= arrived;
  // The link was closed, removed or moved by more than 0.1, so the way is searched anew in the
  // next turn.
  if (!asBefore) {
    walker.state_ = Walker::State::pending;
    walker.asked_ = false;
  } else if (hasCome(walker, arrived, seconds)) {
    leave(walker);
    walker.crossing_ = true;
  } else {
    // Added only after hasCome(), which needs the distance to the link alone. The rest is guessed
    // as a straight line.
    walker.remaining_ += distance(walker.linkEnd_, walker.destination_);
  }
}

// Whether it has come to its next goal. Where others stand in the way, less and less is enough, so that of two who are
// sent to the same point both arrive; and nobody pushes against a crowd for ever.
bool Walking::hasCome(Walker& walker, float enough, float seconds) {
  constexpr float patience = 0.5f, wideningPerSecond = 0.5f, widest = 2, despair = 20;
  // Coming nearer means beating the best distance by over a tenth of what the speed allows: at
  // speed 1 and 0.1 seconds, by 0.01. Slower creeping counts as hindered.
  bool nearer = walker.remaining_ < walker.nearest_ - 0.1f * walker.speed * seconds;
  walker.hindered_ = nearer ? 0 : walker.hindered_ + seconds;
  walker.nearest_ = std::min(walker.nearest_, walker.remaining_);
  if (walker.hindered_ > despair) return true;
  // Up to half a second of hindrance changes nothing. After 2.5 seconds (2.5 - 0.5) * 0.5 = 1 unit
  // away is enough, from 4.5 seconds on it is 2, and after 20 any distance will do.
  return walker.remaining_ <= std::max(enough, std::min((walker.hindered_ - patience) * wideningPerSecond, widest));
}

void Walking::cross(Walker& walker, float seconds) {
  // Looked up each turn, so the walker follows an end that moves. If the link or its point has
  // gone, it looks for ground where it is.
  Ref<SceneObject> end = walker.link_ ? (walker.back_ ? walker.link_->from : walker.link_->to) : nullptr;
  if (!end) return enter(walker);
  Vector3 from = walker.object().position(), to = end->position();
  float step = walker.speed * seconds;
  moveTo(walker, moveTowards(from, to, step), to - from, seconds);
  walker.velocity_ = normalized(to - from) * walker.speed;
  walker.remaining_ = distance(from, to) + distance(to, walker.destination_);
  // The distance was measured before the move, so this means that the end has just been reached.
  // enter() then makes the path pending again, which starts the next stretch.
  if (distance(from, to) <= step) enter(walker);
}

// Puts its object there, turned a bit more to where it goes.
void Walking::moveTo(Walker& walker, Vector3 position, Vector3 heading, float seconds) {
  constexpr float degreesPerSecond = 360;
  SceneObject& object = walker.object();
  // Only the flat direction counts, so nobody tilts on a slope. Headings of 0.1 or shorter are
  // ignored and leave the object turned as it was.
  heading.y = 0;
  if (squaredLength(heading) > 0.01f)
    object.setRotation(turnTowards(object.rotation(), lookRotation(heading), degreesPerSecond * seconds));
  if (position == walker.lastPlace_) return;
  object.setPosition(position);
  walker.lastPlace_ = object.position();
}

}  // namespace platform

/*
 * Moves all agents along their paths. Each step builds at most one mesh tile, puts agents into the
 * crowd of the surface under them and requests their paths, updates the crowds in which somebody
 * walks, and copies the results to the objects. A way over several surfaces is planned as a whole
 * but walked in legs: the crowd leads to the first link, cross() carries the object over, and
 * entering the far side plans again. version_ changes with the surfaces and links; it renews the
 * cached link ends and makes stranded agents search again.
 */
#include <algorithm>

#include "platform/basics/Log.h"
#include "platform/scene/Frame.h"
#include "platform/scene/FrameStepsInternal.h"
#include "platform/space/NavigationInternal.h"

namespace platform {

void updateNavigation() { Navigation::all().step(); }

namespace {

// Search extents for finding the mesh under an agent and near a destination.
constexpr Vector3 underFoot{0.5f, 0.5f, 0.5f}, nearGoal{1, 1, 1};
// Also how far a link's end may shift before a path to it is given up.
constexpr float arrived = 0.1f;

Vector3 vector(const float* numbers) { return {numbers[0], numbers[1], numbers[2]}; }
float flatDistance(Vector3 a, Vector3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

// Adds up the corners Detour knows so far, then a straight line to the target, so a long path is
// underestimated until its last corners come into view. With corners 3 and then 4 units on, the
// second being the target, the result is 7.
float remainingPath(const dtCrowdAgent& steered) {
  Vector3 at = vector(steered.npos);
  float length = 0;
  for (int i = 0; i < steered.ncorners; ++i) {
    Vector3 corner = vector(&steered.cornerVerts[i * 3]);
    length += flatDistance(at, corner);
    at = corner;
  }
  return length + flatDistance(at, vector(steered.corridor.getTarget()));
}

}  // namespace

Navigation& Navigation::all() {
  static Navigation& only = *new Navigation;  // never destroyed: agents may outlive other statics
  return only;
}

// One turn ------------------------------------------------------------------------------------------------------------

void Navigation::step() {
  buildSurfaces();
  float seconds = frameTime();
  // prepare() sets the flag again for each surface with an agent that isn't standing; the other
  // crowds are not updated.
  for (NavSurface* surface : surfaces_) surface->moving_ = false;
  for (NavAgent* agent : agents_) prepare(*agent);
  // While time stands still, surfaces are still built and paths requested, but nothing moves.
  if (seconds <= 0) return;
  for (NavSurface* surface : surfaces_)
    if (surface->moving_) surface->navMesh_->crowd().update(seconds, nullptr);
  for (NavAgent* agent : agents_) follow(*agent, seconds);
}

// Surfaces ------------------------------------------------------------------------------------------------------------

void Navigation::add(NavSurface& surface) {
  surfaces_.add(&surface);
  ++version_;
}

void Navigation::remove(NavSurface& surface) {
  ++version_;
  surfaces_.remove(&surface);
  waiting_.remove(&surface);
  clear(surface);
}

void Navigation::add(NavLink& link) {
  links_.add(&link);
  ++version_;
}

void Navigation::remove(NavLink& link) {
  links_.remove(&link);
  ++version_;
}

void Navigation::build(NavSurface& surface) {
  // A surface queued again moves to the end instead of standing in the queue twice.
  waiting_.remove(&surface);
  waiting_.add(&surface);
}

void Navigation::buildSurfaces() {
  if (waiting_.empty()) return;
  NavSurface& surface = *waiting_.takeFirst();
  if (surface.buildWhenShown_) surface.collectGeometry();  // its children are active by now
  // Back to the front, so that one surface is finished before the next begins.
  if (!surface.nextNavMesh_->buildNextTile()) return waiting_.insertAt(0, &surface);
  if (surface.nextNavMesh_->empty()) logWarning(surface.object().path() + " has no ground to walk on");
  // Must come before the exchange: leaving removes each agent from the crowd of the old mesh.
  clear(surface);
  surface.navMesh_ = std::exchange(surface.nextNavMesh_, nullptr);
  ++version_;
}

// Takes all agents off the surface; they search for one again.
void Navigation::clear(NavSurface& surface) {
  for (NavAgent* agent : agents_) {
    if (agent->surface_ != &surface) continue;
    leave(*agent);
    // No real version is -1, so prepare() searches for a surface in any case.
    agent->versionSeen_ = -1;
  }
}

std::optional<Navigation::Spot> Navigation::spotAt(Vector3 point, Vector3 reach, const NavSurface* only) {
  std::optional<Spot> best;
  float nearest = INFINITY;
  for (NavSurface* surface : surfaces_) {
    if (!surface->navMesh_ || (only && surface != only)) continue;
    Vector3 local = surface->toNavMesh(point);
    auto found = surface->navMesh_->nearest(local, reach);
    // Mesh space ignores scale, so distances measured on different surfaces can be compared.
    if (!found || distance(found->point, local) >= nearest) continue;
    nearest = distance(found->point, local);
    best = Spot{*found, surface};
  }
  return best;
}

// Ways ----------------------------------------------------------------------------------------------------------------

// The links' end points on the meshes, cached until a link or surface moves.
const std::vector<Navigation::LinkEnds>& Navigation::linkEnds() {
  // Mixes the version and the transform versions of all surfaces and open link ends into one
  // number; a closed link adds two zeros. From 2, a transform version of 5 gives 2 * 31 + 5 = 67.
  std::uint64_t state = static_cast<std::uint64_t>(version_);
  auto add = [&](std::uint32_t version) { state = state * 31 + version; };
  for (NavSurface* surface : surfaces_) add(surface->object().transformVersion());
  for (NavLink* link : links_) {
    bool open = link->activated && link->from && link->to;
    add(open ? link->from->transformVersion() : 0);
    add(open ? link->to->transformVersion() : 0);
  }
  if (linkEndsState_ == state) return linkEnds_;
  linkEndsState_ = state;
  linkEnds_.clear();
  for (NavLink* link : links_) {
    if (!link->activated || !link->from || !link->to) continue;
    auto from = spotAt(link->from->position(), nearGoal), to = spotAt(link->to->position(), nearGoal);
    if (from && to) linkEnds_.push_back({link, *from, *to});
  }
  return linkEnds_;
}

// Dijkstra over the links, with straight-line costs. It runs backwards from the goal, so that it ends on the first
// step.
std::optional<Navigation::FirstStep> Navigation::routeBetween(const Spot& start, const Spot& goal) {
  // A step without a link means that no link is needed, unlike nullopt, which means that there is
  // no route.
  if (start.joins(goal)) return FirstStep();
  struct Step {
    // These point into linkEnds_, which must not change during the search.
    const Spot *near, *far;  // the link's entry and exit
    FirstStep step;
    float length = INFINITY;  // from the entry to the goal
    bool done = false;
  };
  std::vector<Step> steps;
  for (const LinkEnds& ends : linkEnds()) {
    // A link usable both ways counts as two steps with entry and exit swapped.
    steps.push_back({&ends.from, &ends.to, {ends.link, false}});
    if (ends.link->bothWays) steps.push_back({&ends.to, &ends.from, {ends.link, true}});
  }
  auto away = [](const Spot& a, const Spot& b) {
    return distance(a.surface->toWorld(a.point), b.surface->toWorld(b.point));
  };
  // Offers a way on to each link whose exit joins the spot. With the exit 2 from the goal and a
  // link 3 long, its entry is 5 from the goal; a link 1 long that ends 4 before that entry gets
  // 10.
  auto reachFrom = [&](const Spot& spot, float length) {
    for (Step& step : steps)
      if (step.far->joins(spot))
        step.length = std::min(step.length, length + away(*step.far, spot) + away(*step.near, *step.far));
  };
  reachFrom(goal, 0);
  std::optional<FirstStep> best;
  // `shortest` is the best full route so far. Steps that are no shorter can't improve it, and
  // unreached ones are infinite, so the loop ends when no candidate is left.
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

NavPathStatus Navigation::pathTo(const NavAgent& agent, Vector3 point) {
  auto start = spotAt(agent.object().position(), underFoot), goal = spotAt(point, nearGoal);
  if (!start) return NavPathStatus::none;
  // Partial covers both a destination away from any mesh and one that no chain of links reaches.
  return goal && routeBetween(*start, *goal) ? NavPathStatus::complete : NavPathStatus::partial;
}

// Requests a path to the next link or the destination. An unreachable one is approached as far as the surface allows.
void Navigation::requestPath(NavAgent& agent) {
  agent.asked_ = true;
  // Progress is measured afresh for each path, or hasArrived() would compare with the previous
  // goal.
  agent.nearest_ = INFINITY;
  agent.hindered_ = 0;
  NavSurface& surface = *agent.surface_;
  // The start is sought only on the agent's own surface, as another one could be nearer underfoot.
  auto start = spotAt(agent.object().position(), underFoot, &surface), goal = spotAt(agent.destination_, nearGoal);
  auto first = start && goal ? routeBetween(*start, *goal) : std::nullopt;
  agent.link_ = first ? first->link : nullptr;
  agent.toLink_ = first && first->link;
  agent.back_ = first && first->back;
  // walk() compares this with the link's current position to notice that it has moved.
  if (agent.link_) agent.linkEnd_ = (agent.back_ ? agent.link_->to : agent.link_->from)->position();

  Vector3 end = surface.toNavMesh(agent.link_ ? agent.linkEnd_ : agent.destination_);
  auto spot = surface.navMesh_->nearest(end, nearGoal);
  // Nothing within 1 unit of the goal: search as far as the agent itself, so that the ground under
  // it is in range at least. A goal 30 units away is searched with a reach of 30.
  if (!spot) {
    float far = distance(end, surface.toNavMesh(agent.object().position()));
    spot = surface.navMesh_->nearest(end, {far, far, far});
  }
  if (!spot || !surface.navMesh_->crowd().requestMoveTarget(agent.agent_, spot->polygon, &spot->point.x)) stop(agent);
}

// Being somewhere -----------------------------------------------------------------------------------------------------

void Navigation::add(NavAgent& agent) {
  agents_.add(&agent);
  enter(agent);
}

void Navigation::remove(NavAgent& agent) {
  agents_.remove(&agent);
  leave(agent);
  // After leave(), so that stop() finds the agent neither crossing nor on a surface and doesn't
  // enter it again.
  stop(agent);
}

void Navigation::enter(NavAgent& agent) {
  leave(agent);
  SceneObject& object = agent.object();
  agent.lastPosition_ = object.position();
  // If no surface is found, prepare() tries again only when the version or the position changes.
  agent.versionSeen_ = version_;
  // The old path belonged to the crowd just left, so it has to be requested again.
  if (agent.state_ == NavAgent::State::walking) agent.state_ = NavAgent::State::pending;
  agent.asked_ = false;
  auto spot = spotAt(agent.lastPosition_, underFoot);
  if (!spot) return;
  NavSurface& surface = *spot->surface;
  // getAgentCount() is the number of slots, not of agents in use. The 33rd agent on a surface
  // finds all 32 taken: everybody leaves, the crowd is replaced by one of 64, and the others enter
  // it in their next prepare().
  if (surface.agentCount_ == surface.navMesh_->crowd().getAgentCount()) {
    clear(surface);
    surface.navMesh_->enlargeCrowd();
  }
  dtCrowdAgentParams params{};
  params.radius = agent.radius;
  params.height = 0.9f;
  params.maxAcceleration = 8;
  params.collisionQueryRange = 2.5f;
  params.pathOptimizationRange = 7.5f;
  agent.agent_ = surface.navMesh_->crowd().addAgent(&spot->point.x, &params);
  agent.surface_ = surface;
  ++surface.agentCount_;
  object.setPosition(agent.lastPosition_ = surface.toWorld(spot->point));
  // Read back, so that prepare() compares with exactly what the object reports and doesn't take a
  // rounding difference for a move by other code.
  agent.lastPosition_ = object.position();
}

// Keeps the state and destination, so that an agent whose surface was replaced can resume.
void Navigation::leave(NavAgent& agent) {
  if (agent.surface_) {
    agent.surface_->navMesh_->crowd().removeAgent(agent.agent_);
    --agent.surface_->agentCount_;
  }
  agent.surface_ = nullptr;
  agent.agent_ = -1;
  agent.crossing_ = false;
  agent.velocity_ = {};
}

void Navigation::stop(NavAgent& agent) {
  agent.state_ = NavAgent::State::standing;
  agent.remaining_ = 0;
  agent.velocity_ = {};
  // Between two surfaces there is no crowd to stand in. The state is already standing, so entering
  // doesn't resume the path.
  if (agent.crossing_) return enter(agent);
  if (!agent.surface_) return;
  dtCrowd& crowd = agent.surface_->navMesh_->crowd();
  crowd.resetMoveTarget(agent.agent_);
  dtCrowdAgent& steered = *crowd.getEditableAgent(agent.agent_);
  // A crowd in which nobody walks isn't updated, so old speeds would last until the next path.
  for (float* speed : {steered.vel, steered.nvel, steered.dvel}) std::fill_n(speed, 3, 0.0f);
}

// Walking -------------------------------------------------------------------------------------------------------------

void Navigation::prepare(NavAgent& agent) {
  if (agent.crossing_) return;
  bool movedByOthers = agent.object().position() != agent.lastPosition_;
  // Off every surface, a new search is worthwhile only after surfaces or links have changed.
  if (movedByOthers || (!agent.surface_ && agent.versionSeen_ != version_)) enter(agent);
  if (!agent.surface_) return;
  if (agent.state_ == NavAgent::State::pending && !agent.asked_) requestPath(agent);

  // Copied in each step, since speed and radius may change at any time.
  dtCrowdAgentParams& params = agent.surface_->navMesh_->crowd().getEditableAgent(agent.agent_)->params;
  params.maxSpeed = agent.speed;
  params.radius = agent.radius;
  bool standing = agent.state_ == NavAgent::State::standing;
  // A standing agent doesn't steer; the others avoid it.
  params.updateFlags = standing ? 0 : DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_OPTIMIZE_VIS;
  agent.surface_->moving_ |= !standing;
}

void Navigation::follow(NavAgent& agent, float seconds) {
  if (agent.crossing_) return cross(agent, seconds);
  if (!agent.surface_) return;
  if (agent.state_ != NavAgent::State::standing) walk(agent, seconds);
  // walk() may have taken the agent off its surface to cross a link.
  if (!agent.surface_ || agent.crossing_) return;
  const dtCrowdAgent& steered = *agent.surface_->navMesh_->crowd().getAgent(agent.agent_);
  // Standing agents pass here too, so they are carried along by a moving surface.
  moveTo(agent, agent.surface_->toWorld(vector(steered.npos)), agent.surface_->object().rotation() * agent.velocity_,
         seconds);
}

void Navigation::walk(NavAgent& agent, float seconds) {
  const dtCrowdAgent& steered = *agent.surface_->navMesh_->crowd().getAgent(agent.agent_);
  if (steered.targetState == DT_CROWDAGENT_TARGET_FAILED) return stop(agent);
  if (steered.targetState == DT_CROWDAGENT_TARGET_VALID) agent.state_ = NavAgent::State::walking;
  // Detour is still searching for the path.
  if (agent.state_ != NavAgent::State::walking) return;
  agent.velocity_ = vector(steered.vel);
  agent.remaining_ = remainingPath(steered);

  if (!agent.toLink_) {
    if (!hasArrived(agent, std::max(agent.stoppingDistance, arrived), seconds)) return;
    float remaining = agent.remaining_;
    stop(agent);
    // stop() has set the distance to 0. Within the stopping distance the true rest is put back:
    // with 1.8 left of an allowed 2, remainingDistance() stays 1.8. An agent that gave up farther
    // away keeps 0.
    if (remaining <= agent.stoppingDistance) agent.remaining_ = remaining;
    return;
  }
  Ref<SceneObject> end = agent.link_ ? (agent.back_ ? agent.link_->to : agent.link_->from) : nullptr;
  bool asBefore =
      end && agent.link_->active() && agent.link_->activated && distance(end->position(), agent.linkEnd_) <= arrived;
  // The link was closed, removed or moved: plan again in the next step.
  if (!asBefore) {
    agent.state_ = NavAgent::State::pending;
    agent.asked_ = false;
  } else if (hasArrived(agent, arrived, seconds)) {
    leave(agent);
    // Set after leave(), which clears it.
    agent.crossing_ = true;
  } else {
    // Beyond the link only the straight line is known, so this is an estimate.
    agent.remaining_ += distance(agent.linkEnd_, agent.destination_);
  }
}

// Whether the agent has reached its current goal. The tolerance grows while it is blocked, so that two agents sent to
// one point both arrive, and none pushes against a crowd for ever.
bool Navigation::hasArrived(NavAgent& agent, float enough, float seconds) {
  constexpr float patience = 0.5f, wideningPerSecond = 0.5f, widest = 2, despair = 20;
  // Progress counts only at a tenth of full speed or more: at speed 1 and steps of 0.02 seconds,
  // 0.002 units nearer than ever before.
  bool nearer = agent.remaining_ < agent.nearest_ - 0.1f * agent.speed * seconds;
  agent.hindered_ = nearer ? 0 : agent.hindered_ + seconds;
  agent.nearest_ = std::min(agent.nearest_, agent.remaining_);
  if (agent.hindered_ > despair) return true;
  // Negative during the first half second, so `enough` applies alone. After 2.5 seconds without
  // progress 1 unit will do, and from 4.5 seconds on 2 units.
  return agent.remaining_ <= std::max(enough, std::min((agent.hindered_ - patience) * wideningPerSecond, widest));
}

void Navigation::cross(NavAgent& agent, float seconds) {
  Ref<SceneObject> end = agent.link_ ? (agent.back_ ? agent.link_->from : agent.link_->to) : nullptr;
  // The link or its far end is gone, so the agent settles on whatever surface is near.
  if (!end) return enter(agent);
  Vector3 from = agent.object().position(), to = end->position();
  float step = agent.speed * seconds;
  moveTo(agent, moveTowards(from, to, step), to - from, seconds);
  agent.velocity_ = normalized(to - from) * agent.speed;
  agent.remaining_ = distance(from, to) + distance(to, agent.destination_);
  // This step has covered the rest. Entering turns walking into pending, which requests the next
  // leg.
  if (distance(from, to) <= step) enter(agent);
}

// Moves the object, and turns it gradually towards its heading.
void Navigation::moveTo(NavAgent& agent, Vector3 position, Vector3 heading, float seconds) {
  constexpr float degreesPerSecond = 360;
  SceneObject& object = agent.object();
  // Only turns about the vertical, so agents stay upright on slopes.
  heading.y = 0;
  // Headings shorter than 0.1 are too vague to turn by, so the agent keeps facing as it did.
  if (squaredLength(heading) > 0.01f)
    object.setRotation(turnTowards(object.rotation(), lookRotation(heading), degreesPerSecond * seconds));
  if (position == agent.lastPosition_) return;
  object.setPosition(position);
  agent.lastPosition_ = object.position();
}

}  // namespace platform

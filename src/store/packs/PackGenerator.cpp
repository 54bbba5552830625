/*
 * Draws the contents of a card pack at random and charges each draw in credits. The state lies in
 * the StorePack: rewardItemValues holds the candidates, addRewardsItem the contents, rewardCredits
 * the worth of everything so far, and subRewardCredits what the current rule or run of coins has
 * used, which starts at 0 for each. The steps of generate depend on their order, since each one
 * reads the candidates and credits that the earlier ones left. Whatever enters the pack goes
 * through BuyProductList, while the caller adds the credits.
 */
#include "store/packs/PackGenerator.h"

#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/wallet/RDataTVQ.h"
#include "store/pass/SeasonPassData.h"

namespace {

const RDataTVQ::RDataTVQFInal& economy() { return *MainController::rDataTVQ; }

// Where a count is drawn straight from this range, an Epic train gives 3 or 4 blueprints, a Rare
// one 2 or 3, and the others 1 or 2.
struct BlueprintRange {
  int minBlueprintCount, maxBlueprintCount;  // the maximum is exclusive
};

BlueprintRange BluePrintCount(AssetTier tier) {
  if (tier == AssetTier::Epic) return {3, 5};
  return tier == AssetTier::Rare ? BlueprintRange{2, 4} : BlueprintRange{1, 3};
}

// How many blueprints of that tier the credits pay for.
int MaxValueBasedOnTrip(AssetTier tier, float credits) {
  // The result is rounded down: 10 credits at 4 each pay for 2.
  return tier == AssetTier::None ? 0 : truncated(credits / economy().RCTValue(tier));
}

// Any tier of which the credits pay for one blueprint; None if there is no such tier.
AssetTier GetPossibleTierLevel(float credits) {
  // Tiers are tried from the dearest down, and the first one affordable becomes the upper limit of
  // a random draw; the + 1 lets the limit itself be drawn. This relies on the numeric order of
  // AssetTier. The same credits can give another tier on the next call.
  for (AssetTier highest : {AssetTier::Epic, AssetTier::Rare, AssetTier::FirstClass})
    if (credits >= economy().RCTValue(highest))
      return static_cast<AssetTier>(rng().integer(0, static_cast<int>(highest) + 1));
  return AssetTier::None;
}

float RewardCreditFeed(const RewardItemValue& item) {
  // A count of 0 is charged as one: at 4 credits each, 3 blueprints cost 12 and 0 cost 4.
  return item.creditValue * static_cast<float>(item.GivenValue == 0 ? 1 : item.GivenValue);
}

// The extra count is what the pack already holds. With 8 saved of 10, one more in the pack leaves
// room, two do not.
bool needsMore(const TrainBuilderRequirements& train, int besides) {
  const int saved = MainController::builderData->GetBuilderData(train.id)->havingBluePrint;
  return static_cast<float>(saved + besides) < train.totalBlueprint;
}

bool admits(RewardingType kind, const TrainsReward& train) {
  // These kinds take no trains at all. A premium pack takes trains of every kind, and other packs
  // leave out those marked for premium.
  if (kind == RewardingType::Currency || kind == RewardingType::None) return false;
  return kind == RewardingType::PremiumPack || train._rewardingState != RewardingType::PremiumPack;
}

}  // namespace

Shared<StorePack> PackGenerator::ReturnSelectedStorePack(RewardingType kind) {
  for (const Shared<StorePack>& pack : MainController::_cardPackAvailability->_storePack)
    if (pack->cardRewardingType == kind) return pack;
  return nullptr;
}

int PackGenerator::SetPackageRewardCredits() const { return truncated(economy().GetPCValue(rewardingType)); }

bool PackGenerator::generate(RewardingType kind) {
  rewardingType = kind;
  // A pack of this kind must exist, because the next call already writes to it.
  _storePack = ReturnSelectedStorePack(kind);
  ClearAllData();
  // Reads rewardingType, so that must be set by now.
  rewardItemMax = SetPackageRewardCredits();
  GetRewardTrain();
  ReSourceGeneration();  // with the credits that the resource rule had in the last generation
  AddRewardListAdded();
  FetchRewardData();
  ReSourceGeneration();
  return _storePack->rewardCredits >= static_cast<float>(rewardItemMax);
}

// The rules keep their possibleCredits, which is why the first run of coins can still read the
// values of the previous generation.
void PackGenerator::ClearAllData() {
  _storePack->rewardCredits = _storePack->subRewardCredits = 0;
  _storePack->rewardItemValues.clear();
  _storePack->addRewardsItem.clear();
  allRewardTrains.clear();
}

// Candidates ----------------------------------------------------------------------------------------------------------

void PackGenerator::GetRewardTrain() {
  GetRewardAvailability(_storePack->trainEngine);
  GetRewardAvailability(_storePack->trainCoach);
  ReArrangeAllBluePrintData();
  TrainSelection();
}

void PackGenerator::ReArrangeAllBluePrintData() {
  // The sort is stable, so among trains of equal value the engines, gathered first, stay ahead of
  // the coaches.
  std::ranges::stable_sort(allRewardTrains, std::greater{},
                           [](const TrainsReward& each) { return each.trainBuilderRequirements->rewardCreditValue; });
}

void PackGenerator::TrainSelection() {
  for (const TrainsReward& each : allRewardTrains) {
    const Ref<TrainBuilderRequirements>& train = each.trainBuilderRequirements;
    // GivenValue is not set here; the number of blueprints is settled when a train is drawn.
    _storePack->rewardItemValues.add({.id = train->id,
                                      .creditValue = train->rewardCreditValue,
                                      .tireLevel = train->_tierType,
                                      .rewardType = train->_rewardType,
                                      .trainBuilderRequirements = train});
  }
}

void PackGenerator::GetRewardAvailability(const List<TrainsReward>& trains) {
  for (const TrainsReward& each : trains) {
    const TrainBuilderRequirements& train = *each.trainBuilderRequirements;
    // A train qualifies if this kind of pack admits it, its state is Rewarded, it is available,
    // and the player's saved blueprints do not complete it yet.
    if (admits(rewardingType, each) && train._rewardState == RewardState::Rewarded && needsMore(train, 0) &&
        train.availableState == AvailableState::available)
      allRewardTrains.add(each);
  }
}

int PackGenerator::GivenRewardBluePrint(const RewardItemValue& item, const Rule* rule) const {
  auto [least, most] = BluePrintCount(item.tireLevel);
  // If the top of the tier's range costs more than the rule has left, the range shrinks to what it
  // can pay. An item of 4 credits with 10 left gets a most of 2 and a least of 1; if nothing is
  // affordable, both are 0.
  if (rule && item.creditValue * static_cast<float>(most) > creditsLeft(*rule)) {
    most = MaxValueBasedOnTrip(item.tireLevel, creditsLeft(*rule));
    least = std::min(most, 1);
  }
  const TrainBuilderRequirements& train = *item.trainBuilderRequirements;
  const float missing = std::abs(train.totalBlueprint - train.havingBlueprint);
  // While more blueprints are missing than the range allows, the range decides, with most
  // excluded. Otherwise the count is drawn between least and what is missing, rounded down: 2.5
  // becomes 2.
  if (missing > static_cast<float>(most)) return rng().integer(least, most);
  return truncated(blend(static_cast<float>(least), missing, rng().real()));
}

// Coins ---------------------------------------------------------------------------------------------------------------

void PackGenerator::ReSourceGeneration() {
  StorePack& pack = *_storePack;
  const auto rule = std::ranges::find_if(pack.subRewardGivenDetails, [](const Rule& each) {
    return each.isAvailable && each.rewardType == RewardType::resource;
  });
  // Without an available resource rule the pack gets no coins here.
  if (rule == pack.subRewardGivenDetails.end()) return;
  // A share below 1, even a negative one, counts as 1, so at least one lot of coins is drawn and
  // the random range below stays valid.
  const float target = std::max(rule->possibleCredits, 1.0f);
  // Lots are added until their credits reach the target, so the last may overshoot: for a target
  // of 10, lots worth 6 and 7 end at 13. Each lot is an entry of its own in the pack.
  for (pack.subRewardCredits = 0; pack.subRewardCredits < target;) {
    const float coins = economy().GetResource(RewardType::inGameMoney, rng().real(1, target));
    const float credits = economy().RCValueConvertToCreditValue(RewardType::inGameMoney, coins);
    // The coins also become a candidate, so AddRewardListAdded can draw them after the first run.
    pack.rewardItemValues.add(
        {.GivenValue = truncated(coins), .creditValue = credits, .rewardType = RewardType::inGameMoney});
    BuyProductList(pack.rewardItemValues.back());
    pack.rewardCredits += credits;
    pack.subRewardCredits += credits;
  }
}

// Main rewards --------------------------------------------------------------------------------------------------------

// Two or three candidates, whatever they cost. Coins that are drawn here are in the pack twice, and use up its budget.
void PackGenerator::AddRewardListAdded() {
  StorePack& pack = *_storePack;
  // A copy, because drawn items are erased from it while the rules still need the full list. A
  // premium pack draws no main rewards.
  Items candidates = rewardingType == RewardingType::PremiumPack ? Items{} : pack.rewardItemValues;
  // The upper bound is exclusive, so this is 2 or 3. A single candidate is drawn once, and none
  // means no draw.
  const int draws = candidates.count() <= 1 ? candidates.count() : rng().integer(2, 4);
  pack.rewardGivenDetails.rewardCount = static_cast<float>(draws);
  for (int draw = 0; draw < draws && !candidates.empty(); ++draw) {
    const auto item = candidates.begin() + rng().integer(0, candidates.count());
    // With no rule given, the count follows the tier alone and not the credits left. Coins have no
    // train and keep their amount.
    if (item->trainBuilderRequirements) item->GivenValue = GivenRewardBluePrint(*item, nullptr);
    pack.rewardCredits += RewardCreditFeed(*item);
    BuyProductList(*item);
    // Erasing the item keeps it from being drawn twice as a main reward.
    candidates.erase(item);
  }
}

// The rules' shares ---------------------------------------------------------------------------------------------------

void PackGenerator::FetchRewardData() {
  StorePack& pack = *_storePack;
  for (Rule& rule : pack.subRewardGivenDetails) {
    if (!rule.isAvailable) continue;
    // All shares are set before any rule spends, so they are parts of the same remainder: with a
    // budget of 100 and 40 used, 50 percent is 30. If the main rewards went over the budget the
    // share is negative, and the rule draws nothing.
    rule.possibleCredits = rule.rewardPercentage / 100 * (static_cast<float>(rewardItemMax) - pack.rewardCredits);
    rule.possibleTiers = GetPossibleTierLevel(rule.possibleCredits);
  }
  Items candidates;  // a rule also draws from the candidates of the rules before it
  for (Rule& rule : pack.subRewardGivenDetails) {
    if (!rule.isAvailable) continue;
    for (const RewardItemValue& item : pack.rewardItemValues)
      if (item.rewardType == rule.rewardType) candidates.add(item);
    AddSubRewardListAdded(candidates, rule);
  }
}

void PackGenerator::AddSubRewardListAdded(const Items& candidates, Rule& rule) {
  StorePack& pack = *_storePack;
  // The draws end when the share is used up, when no candidate is eligible, or when the count
  // comes out as 0.
  for (pack.subRewardCredits = 0; pack.subRewardCredits < rule.possibleCredits;) {
    const RewardItemValue* selected = GetSelectedItem(candidates, rule);
    if (!selected) break;
    // A copy, so that the count set here does not stay on the candidate for the next draw.
    RewardItemValue item = *selected;
    if (item.trainBuilderRequirements) item.GivenValue = GivenRewardBluePrint(item, &rule);
    pack.rewardCredits += RewardCreditFeed(item);
    pack.subRewardCredits += RewardCreditFeed(item);
    if (item.GivenValue <= 0) break;
    BuyProductList(item);
  }
  if (pack.subRewardCredits < rule.possibleCredits) passOnShortfall(rule);
}

void PackGenerator::passOnShortfall(const Rule& rule) {
  // Taken before the shares change below, since the rule passed in is itself an element of this
  // list.
  const float shortfall = creditsLeft(rule);
  List<Rule>& rules = _storePack->subRewardGivenDetails;
  for (int i = 0; i + 1 < rules.count(); ++i) {
    if (rules[i].rewardType != rule.rewardType) continue;
    // Moves unused credits to the following rule, which draws after this one. A share of 30 with
    // 22 used passes on 8: it drops to 22, and a next share of 20 rises to 28. The last rule has
    // no successor and keeps its share.
    rules[i].possibleCredits -= shortfall;
    rules[i + 1].possibleCredits += shortfall;
    rules[i + 1].possibleTiers = GetPossibleTierLevel(rules[i + 1].possibleCredits);
    return;
  }
}

const RewardItemValue* PackGenerator::GetSelectedItem(const Items& candidates, const Rule& rule) const {
  // The limit is random up to what the remaining credits can pay, so a dear train may be passed
  // over although it is affordable.
  const AssetTier highest = GetPossibleTierLevel(creditsLeft(rule));
  if (highest == AssetTier::None) return nullptr;
  List<const RewardItemValue*> eligible;
  // The pointers lead into the candidates, so that list must not change while the selected item is
  // in use.
  for (const RewardItemValue& item : candidates)
    if (item.tireLevel <= highest && IsAvailableSubProbuctList(item)) eligible.add(&item);
  return eligible.empty() ? nullptr : rng().pick(eligible);
}

// Only a train's first entry in the pack counts against what it still needs.
bool PackGenerator::IsAvailableSubProbuctList(const RewardItemValue& item) const {
  const List<AddRewards>& contents = _storePack->addRewardsItem;
  if (contents.empty()) return true;
  // Coins have no train, so a rule can draw them only while the pack is still empty.
  if (!item.trainBuilderRequirements) return false;
  const auto listed = std::ranges::find(contents, item.id, &AddRewards::id);
  return needsMore(*item.trainBuilderRequirements, listed == contents.end() ? 0 : listed->itemCount);
}

float PackGenerator::creditsLeft(const Rule& rule) const {
  // Each caller asks while the rule has used less than its share, so this is the plain remainder.
  return std::abs(rule.possibleCredits - _storePack->subRewardCredits);
}

void PackGenerator::BuyProductList(const RewardItemValue& item) {
  _storePack->addRewardsItem.add({.sprite = MainController::seasonPassData->CommonIcon(item.rewardType, item.id),
                                  .rewardType = item.rewardType,
                                  .id = item.id,
                                  .itemCount = item.GivenValue});
}

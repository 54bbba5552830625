// What all of the garage's screens ask about a train, its packages and the menu around them.
#pragma once

#include "garage/TrainBuilderRequirements.h"

struct BuilderDataValue;
class TrainBuilderScreenController;

namespace garage {

using Train = Ref<TrainBuilderRequirements>;

TrainBuilderScreenController& screen();
Train selectedTrain();

// A train -------------------------------------------------------------------------------------------------------------
bool isEngine(const Train& train);
bool isOwned(const Train& train);
float conditionOf(const Train& train);  // in percent
Asset<Texture> pictureOf(const Train& train);
Asset<Texture> pictureOf(const Train& train, const SkinRequirement& skin);  // wearing it
Asset<Texture> dressedPictureOf(const Train& train);                        // as the player has dressed it
BuilderDataValue& savedValueOf(const Train& train);
// Limits what liveries and pictures of trains take on the GPU; those of all trains would take 300 MB.
void trimTrainTextures(std::size_t keptBytes);

// Its packages --------------------------------------------------------------------------------------------------------
bool isPresent(const Ref<AssetBundleClass>& package);     // built in or installed
Ref<AssetBundleClass> skinPackageOf(const Train& train);  // null if it has none
bool lacksSkinPackage(const Train& train);                // it lists skins, and their package must be downloaded
bool isDownloading();
// Tells the player to wait and returns true if a download is running.
bool refuseWhileDownloading();
// Empties the download queue, unless it is running.
void clearDownloads();

// The menu ------------------------------------------------------------------------------------------------------------
bool isInMenu();  // always, in this game: over a season's map the garage would have no top bar and other colours
bool isWalletBusy();
void showMenuBackground(bool shown);
// Moves a scroll bar to a value, at three lengths a second. The target is limited to 0 to 1.
Sequence scrollTo(Ref<ScrollBar> bar, float target);

// Texts ---------------------------------------------------------------------------------------------------------------
// "ELECTRIC ENGINE" or "GOODS COACH", from the name of an engine's type or job, or of a coach's type.
std::string kindLine(const Train& train, const std::string& engineKind);
std::string nameInCapitals(const Train& train);
std::string collectedText(const Train& train);  // "BLUEPRINTS 3/16"
void toast(const std::string& header, const std::string& body);
void refuseUnowned(const Train& train);  // says how many blueprints are there

}  // namespace garage

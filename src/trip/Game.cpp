#include "trip/Game.h"

DESCRIPTION(Game, Component, trainName, freightTrainName, permitAssets)
Sequence Game::SpawnPlayer() {co_return;}
int Game::No_Of_CompartmentCount() {return {};}
void Game::SpawnCoach() {}
Sequence Game::CoachSpawnOnly() {co_return;}
Sequence Game::loadTrainModel(Ref<AssetBundleClass>) {co_return;}
void Game::AddTrainDetails(int, Ref<SceneObject>) {}
Ref<SceneObject> Game::GetAsyncOperationHandle(int) const {return {};}
void Game::LoadAssetBundle(Ref<AssetBundleClass>) {}
void Game::OnDownloadComplete(const DownloadResultDataNew&) {}
void Game::OnPointReturned(Ref<SceneObject>) {}
Sequence Game::TextureChanging(int) {co_return;}
Sequence Game::PropsPlaced(int) {co_return;}
void Game::TradeItemPayloadClass() {}
Sequence Game::SpawnEnemy() {co_return;}
std::string Game::coachName() {return {};}
void Game::onStart() {}
void Game::onFrame() {}
Sequence Game::startUp() {co_return;}
Sequence Game::dressPlayer() {co_return;}

#include "platform/atmosphere/Biome.h"

namespace platform {

RECORD_DESCRIPTION(GroundCover, name, color, spots, stones, furrows, share, patchSize)
RECORD_DESCRIPTION(FieldPattern, share, size, yaw, crops, border)
RECORD_DESCRIPTION(ScatterRule, model, on, perHectare, distance, minScale, maxScale, clumps, groundTint)
RECORD_DESCRIPTION(Biome, covers, fields, scatter)

std::shared_ptr<Biome> Biome::read(const std::string& bytes, const std::string& name) {
  const std::shared_ptr<AssetFile> file = AssetFile::parse(name, bytes);
  auto biome = std::make_shared<Biome>();
  staticType().readFields(biome.get(), file->content());
  if (biome->covers.empty()) throw Error(name + " has no covers");
  const auto check = [&](const std::string& cover) {
    if (biome->coverNamed(cover) < 0) throw Error(name + " has no cover " + cover);
  };
  for (const std::string& crop : biome->fields.crops) check(crop);
  if (!biome->fields.crops.empty()) check(biome->fields.border);
  for (const ScatterRule& rule : biome->scatter)
    for (const std::string& cover : rule.on) check(cover);
  return biome;
}

int Biome::coverNamed(const std::string& name) const {
  for (int i = 0; i < covers.count(); ++i)
    if (covers[i].name == name) return i;
  return -1;
}

}  // namespace platform

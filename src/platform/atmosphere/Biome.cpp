/*
 * Reads a biome from a text asset and makes sure that the covers named by its crops, border,
 * heights, upland and cutting exist. read() fills the record through its type description, then
 * looks these names up with coverNamed() and throws an Error at the first unknown one.
 */
#include "platform/atmosphere/Biome.h"

namespace platform {

RECORD_DESCRIPTION(GroundCover, name, color, spots, stones, water, ragged, furrows, share, patchSize)
RECORD_DESCRIPTION(FieldPattern, share, size, yaw, crops, border)
RECORD_DESCRIPTION(ScatterRule, model, on, perHectare, distance, minScale, maxScale, clumps, groundTint)
RECORD_DESCRIPTION(HeightCover, cover, from)
RECORD_DESCRIPTION(Biome, covers, upland, cutting, heights, fields, scatter)

std::shared_ptr<Biome> Biome::read(const std::string& bytes, const std::string& name) {
  const std::shared_ptr<AssetFile> file = AssetFile::parse(name, bytes);
  auto biome = std::make_shared<Biome>();
  staticType().readFields(biome.get(), file->content());
  if (biome->covers.empty()) throw Error(name + " has no covers");
  const auto check = [&](const std::string& cover) {
    if (!biome->coverNamed(cover)) throw Error(name + " has no cover " + cover);
  };
  for (const std::string& crop : biome->fields.crops) check(crop);
  // Without crops the border isn't checked, so it may be left out.
  if (!biome->fields.crops.empty()) check(biome->fields.border);
  for (const HeightCover& height : biome->heights) check(height.cover);
  // Either may be empty and is then not checked.
  for (const std::string& cover : {biome->upland, biome->cutting})
    if (!cover.empty()) check(cover);
  return biome;
}

const GroundCover* Biome::coverNamed(const std::string& name) const {
  // The first of equal names wins. The pointer leads into covers, so it holds only while that
  // vector is unchanged.
  const auto found = std::ranges::find(covers, name, &GroundCover::name);
  return found == covers.end() ? nullptr : &*found;
}

}  // namespace platform

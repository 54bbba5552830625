/*
 * Fills a Countryside from an asset's text and throws if it has no cover or names one that its
 * list lacks. The checks run once the fields are read, so a file may name a cover before it
 * describes it.
 */
#include "platform/atmosphere/Countryside.h"

namespace platform {

RECORD_DESCRIPTION(GroundCover, name, color, spots, stones, furrows, share, patchSize)
RECORD_DESCRIPTION(FieldPattern, share, size, turn, crops, border)
RECORD_DESCRIPTION(Growth, model, on, perHectare, distance, smallest, largest, clumps, takesOver)
RECORD_DESCRIPTION(Countryside, covers, fields, growth)

std::shared_ptr<Countryside> Countryside::read(const std::string& bytes, const std::string& name) {
  const std::shared_ptr<AssetFile> file = AssetFile::parse(name, bytes);
  auto countryside = std::make_shared<Countryside>();
  staticType().readFields(countryside.get(), file->content());
  if (countryside->covers.empty()) throw Error(name + " has no covers");
  const auto check = [&](const std::string& cover) {
    if (countryside->coverNamed(cover) < 0) throw Error(name + " has no cover " + cover);
  };
  for (const std::string& crop : countryside->fields.crops) check(crop);
  // The border counts only where there are crops; without them it may be left out.
  if (!countryside->fields.crops.empty()) check(countryside->fields.border);
  for (const Growth& growth : countryside->growth)
    for (const std::string& cover : growth.on) check(cover);
  return countryside;
}

int Countryside::coverNamed(const std::string& name) const {
  // Of two covers with the same name, the first is found.
  for (int i = 0; i < covers.count(); ++i)
    if (covers[i].name == name) return i;
  return -1;
}

}  // namespace platform

#include "platform/drawing/Material.h"

namespace platform {
namespace {

constexpr std::string_view shaders[]{"paint", "leaf", "skin", "display", "glass", "lamp", "water", "flat", "line",
                                     "ground", "particle", "plant", "impostor",
                                     // post-processing, see atmosphere/CameraEffect.h
                                     "Custom/ImageEffects/GrayScale", "post/blur", "post/pixelation", "post/dissolve",
                                     "post/grading"};

template <class T>
T valueIn(const std::map<std::string, T, std::less<>>& values, std::string_view name, T otherwise) {
  const auto found = values.find(name);
  return found == values.end() ? otherwise : found->second;
}

template <class Take>
void eachOf(const AssetNode& object, Take take) {
  if (object.isNull()) return;
  if (!object.isObject()) object.fail("values by name");
  for (std::size_t i = 0; i < object.size(); ++i) take(object.keyAt(i), object.item(i));
}

}  // namespace

Material::Material(std::string shader, std::string name) : name(std::move(name)) { setShader(shader); }

std::shared_ptr<Material> Material::read(const std::string& bytes, const std::string& path) {
  const std::shared_ptr<AssetFile> file = AssetFile::parse(path, bytes);
  const AssetNode content = file->content();
  if (!content.isObject()) content.fail("a material");
  std::string name = path.substr(path.find_last_of("/:") + 1);
  name.resize(std::min(name.size(), name.rfind('.')));

  auto material = std::make_shared<Material>("paint", name);
  if (const AssetNode shader = content["shader"]; !shader.isNull()) material->setShader(shader.text());
  eachOf(content["colors"], [&](auto name, const AssetNode& value) { material->setColor(name, value.color()); });
  eachOf(content["numbers"], [&](auto name, const AssetNode& value) { material->setNumber(name, value.measure()); });
  eachOf(content["textures"], [&](auto name, const AssetNode& value) {
    material->setTexture(name, Asset<Texture>::load(file->pathFrom(value.text())));
  });
  const AssetNode keywords = content["keywords"];
  for (std::size_t i = 0; !keywords.isNull() && i < keywords.size(); ++i)
    material->setKeyword(keywords.item(i).text(), true);
  if (const AssetNode order = content["drawOrder"]; !order.isNull())
    material->setDrawOrder(int(order.integer(1, 5000)));
  return material;
}

Asset<Material> Material::shared(const std::string& name) {
  static std::map<std::string, Asset<Material>, std::less<>> all;
  Asset<Material>& material = all[name];
  if (material) return material;
  const std::string path = "materials/" + name + ".json";
  if (readAssetBytes(path)) material = Asset<Material>::load(path);
  if (!material) material = std::make_shared<Material>(hasShader(name) ? name : "paint", name);
  return material;
}

void Material::setShader(const std::string& shader) {
  if (!hasShader(shader)) throw Error("There is no shader " + shader);
  shader_ = shader;
  ++version_;
}

bool Material::hasShader(std::string_view name) {
  return std::find(std::begin(shaders), std::end(shaders), name) != std::end(shaders);
}

void Material::setOffset(Vector2 offset) {
  offset_ = offset;
  ++version_;
}

bool Material::has(std::string_view property) const {
  return colors_.contains(property) || numbers_.contains(property) || textures_.contains(property);
}

Color Material::color(std::string_view property) const { return valueIn(colors_, property, Color{}); }
float Material::number(std::string_view property) const { return valueIn(numbers_, property, 0.0f); }
Asset<Texture> Material::texture(std::string_view property) const { return valueIn(textures_, property, {}); }
bool Material::keyword(std::string_view keyword) const { return keywords_.contains(std::string(keyword)); }

void Material::setColor(std::string_view property, Color color) {
  colors_[std::string(property)] = color;
  ++version_;
}

void Material::setNumber(std::string_view property, float number) {
  numbers_[std::string(property)] = number;
  ++version_;
}

void Material::setTexture(std::string_view property, Asset<Texture> texture) {
  textures_[std::string(property)] = std::move(texture);
  ++version_;
}

void Material::setKeyword(std::string_view keyword, bool on) {
  if (this->keyword(keyword) == on) return;
  on ? keywords_.add(std::string(keyword)) : void(keywords_.remove(std::string(keyword)));
  ++version_;
}

int Material::drawOrder() const {
  if (drawOrder_ != 0) return drawOrder_;
  const bool transparent =
      shader_ == "glass" || shader_ == "water" || shader_ == "line" || shader_ == "particle" || color().a < 1;
  return transparent ? transparentOrder : opaqueOrder;
}

void Material::setDrawOrder(int order) {
  drawOrder_ = order;
  ++version_;
}

}  // namespace platform

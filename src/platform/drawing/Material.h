// A shader with its colours, numbers and textures by name.
//
//   {
//     "shader": "paint",
//     "colors": { "_Color": "#ff8000" },
//     "numbers": { "gloss": 0.4 },
//     "textures": { "_MainTex": "pictures/arrows.png" },
//     "keywords": ["_EMISSION"]
//   }
//
// Shaders: paint (vertex colours, for nearly everything), leaf (two-sided, sways in the wind), skin and display
// (textured), glass, lamp, water, ground (terrain), flat (unlit, for markers), line and particle. Properties:
//   _Color          tints the whole; an alpha below 1 makes it transparent
//   _MainTex        the base texture
//   _EmissionColor  emitted light, if the keyword _EMISSION is on; masked by _EmissionMap
//   gloss           0 to 1
//   glow            the factor on _EmissionColor
//   warm            1: no snow stays on it
// Where a skin's texture has alpha 0 the surface is polished metal, as on the head of a rail.
#pragma once

#include <map>

#include "platform/drawing/Texture.h"

namespace platform {

class Material : public AssetData {
 public:
  explicit Material(std::string shader = "paint", std::string name = "");
  static std::shared_ptr<Material> read(const std::string& bytes, const std::string& name);
  // The material that all models share under this name: materials/<name>.json if it exists, otherwise a default.
  static Asset<Material> shared(const std::string& name);
  static constexpr int opaqueOrder = 2000, transparentOrder = 3000;  // see drawOrder()
  static constexpr float defaultGlow = 2.5f;

  Asset<Material> copy() const { return std::make_shared<Material>(*this); }

  std::string name;

  const std::string& shader() const { return shader_; }
  // Throws an Error for an unknown shader and keeps the old one.
  void setShader(const std::string& shader);
  static bool hasShader(std::string_view name);

  Color color() const { return color("_Color"); }
  void setColor(Color color) { setColor("_Color", color); }
  Asset<Texture> texture() const { return texture("_MainTex"); }
  void setTexture(Asset<Texture> texture) { setTexture("_MainTex", std::move(texture)); }
  // Texture coordinate offset.
  Vector2 offset() const { return offset_; }
  void setOffset(Vector2 offset);

  // Properties by name. Unset ones read as white, 0 and null.
  bool has(std::string_view property) const;
  Color color(std::string_view property) const;
  void setColor(std::string_view property, Color color);
  float number(std::string_view property) const;
  void setNumber(std::string_view property, float number);
  Asset<Texture> texture(std::string_view property) const;
  void setTexture(std::string_view property, Asset<Texture> texture);
  bool keyword(std::string_view keyword) const;
  void setKeyword(std::string_view keyword, bool on);

  // Higher values draw later. The default is opaqueOrder or transparentOrder.
  int drawOrder() const;
  void setDrawOrder(int order);

  int version() const { return version_; }  // incremented by every change

  GpuHandle gpu;

 private:
  std::string shader_;
  std::map<std::string, Color, std::less<>> colors_;
  std::map<std::string, float, std::less<>> numbers_;
  std::map<std::string, Asset<Texture>, std::less<>> textures_;
  List<std::string> keywords_;
  Vector2 offset_;
  int drawOrder_ = 0;  // 0: the shader's default
  int version_ = 0;
};

}  // namespace platform

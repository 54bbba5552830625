// How a surface looks: a way of drawing (its shader) with colours, numbers and textures by name.
//
//   {
//     "shader": "paint",
//     "colors": { "_Color": "#ff8000" },
//     "numbers": { "gloss": 0.4 },
//     "textures": { "_MainTex": "pictures/arrows.png" },
//     "keywords": ["_EMISSION"]
//   }
//
// Shaders: paint (vertex colours, for nearly everything), leaf (two-sided, sways), skin and display (with a picture),
// glass, lamp, water, ground (a picture of the land), flat (no light falls on it: markers), line and particle. They
// know the names used here:
//   _Color          tints the whole; an alpha below 1 makes it see-through
//   _MainTex        the picture
//   _EmissionColor  what it sheds by itself, once the keyword _EMISSION is on; _EmissionMap says where
//   gloss           0 to 1
#pragma once

#include <map>

#include "platform/drawing/Texture.h"

namespace platform {

class Material : public AssetData {
 public:
  explicit Material(std::string shader = "paint", std::string name = "");
  static std::shared_ptr<Material> read(const std::string& bytes, const std::string& name);
  // The one that all models share under this name: materials/<name>.json, or else a plain one of that shader.
  static Asset<Material> shared(const std::string& name);
  Asset<Material> copy() const { return std::make_shared<Material>(*this); }

  std::string name;

  const std::string& shader() const { return shader_; }
  // An unknown one is an Error, and the old one stays.
  void setShader(const std::string& shader);
  static bool hasShader(std::string_view name);

  Color color() const { return color("_Color"); }
  void setColor(Color color) { setColor("_Color", color); }
  Asset<Texture> texture() const { return texture("_MainTex"); }
  void setTexture(Asset<Texture> texture) { setTexture("_MainTex", std::move(texture)); }
  // Of the picture on the surface, in pictures.
  Vector2 offset() const { return offset_; }
  void setOffset(Vector2 offset);

  // By name. What was never set reads as white, 0 and no texture.
  bool has(std::string_view property) const;
  Color color(std::string_view property) const;
  void setColor(std::string_view property, Color color);
  float number(std::string_view property) const;
  void setNumber(std::string_view property, float number);
  Asset<Texture> texture(std::string_view property) const;
  void setTexture(std::string_view property, Asset<Texture> texture);
  bool keyword(std::string_view keyword) const;
  void setKeyword(std::string_view keyword, bool on);

  // Higher ones are drawn later: 2000 for solid surfaces, 3000 for what one sees through.
  int drawOrder() const;
  void setDrawOrder(int order);

  int version() const { return version_; }  // rises with every change

  OnCard onCard;

 private:
  std::string shader_;
  std::map<std::string, Color, std::less<>> colors_;
  std::map<std::string, float, std::less<>> numbers_;
  std::map<std::string, Asset<Texture>, std::less<>> textures_;
  List<std::string> keywords_;
  Vector2 offset_;
  int drawOrder_ = 0;  // 0: as its shader has it
  int version_ = 0;
};

}  // namespace platform

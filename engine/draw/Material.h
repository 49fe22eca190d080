#pragma once
// How something is drawn beyond its picture and colour. The renderer knows a fixed set of effects; a material switches
// them with properties, and may hold others that only its owner reads:
//
//   _IsGray, _GrayMulColor      without colours, times a colour
//   _TintColor                  times a colour
//   _MainTex_ST                 scale x, scale y, offset x, offset y of the texture coordinates
//   _MinX, _MinY, _MaxX, _MaxY  pixels of the screen; nothing is drawn outside them

#include "engine/assets/Asset.h"

class Texture;

enum class BlendMode { Alpha, Additive, Multiply, None };
ENUM_NAMES(BlendMode, Alpha, Additive, Multiply, None)

class Material final : public Asset {
public:
    Ref<Material> Copy() const;

    // The shader is only a name that materials are compared by: nothing is drawn by it.
    const std::string& Shader() const { return shader; }
    void SetShader(std::string name) { shader = std::move(name); }
    BlendMode Blend() const { return blend; }
    void SetBlend(BlendMode mode);
    Ptr<Texture> MainTexture() const { return texture; }
    void SetMainTexture(Ptr<Texture> newTexture);

    bool Has(std::string_view property) const;
    float GetFloat(std::string_view property, float otherwise = 0) const;
    void SetFloat(std::string_view property, float value) { Set(property, {value, 0, 0, 0}); }
    Vector4 GetVector(std::string_view property, const Vector4& otherwise = {}) const;
    void SetVector(std::string_view property, const Vector4& value) { Set(property, value); }
    Color GetColor(std::string_view property, const Color& otherwise = {}) const;
    void SetColor(std::string_view property, const Color& c) { Set(property, {c.r, c.g, c.b, c.a}); }
    uint32_t Version() const { return version; }  // counts its changes

    void ListFields(Fields& f) override;

private:
    struct Property {
        std::string name;
        Vector4 value;
        void ListFields(Fields& f) { f("name", name)("value", value); }
    };
    const Property* Find(std::string_view property) const;
    void Set(std::string_view property, const Vector4& value);

    std::string shader;
    BlendMode blend = BlendMode::Alpha;
    Ref<Texture> texture;
    std::vector<Property> properties;  // a handful
    uint32_t version = 0;
};

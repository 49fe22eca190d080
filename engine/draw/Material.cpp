/*
 * Keeps a material's settings and a short list of named vectors, searched from the front. Numbers
 * and colours are stored as vectors too, so one Set() serves them all. The setters here raise the
 * version, by which others can notice a change.
 */
#include "engine/draw/Material.h"

#include "engine/draw/Texture.h"

void Material::ListFields(Fields& f) {
    f("shader", shader)("blend", blend)("texture", texture)("properties", properties);
}

Ref<Material> Material::Copy() const {
    // The copy counts its version from 0, so equal numbers on two materials don't mean equal
    // content.
    Ref<Material> copy = Make<Material>();
    copy->SetName(Name());
    copy->shader = shader;
    copy->blend = blend;
    copy->texture = texture;
    copy->properties = properties;
    return copy;
}

void Material::SetBlend(BlendMode mode) {
    // Setting the same mode again doesn't count, while SetMainTexture counts every call.
    if (std::exchange(blend, mode) != mode) ++version;
}

void Material::SetMainTexture(Ptr<Texture> newTexture) {
    texture = newTexture;
    ++version;
}

// The pointer holds only until a property is added, as the vector may move then.
const Material::Property* Material::Find(std::string_view property) const {
    for (const Property& each : properties)
        if (each.name == property) return &each;
    return nullptr;
}

bool Material::Has(std::string_view property) const { return Find(property) != nullptr; }

float Material::GetFloat(std::string_view property, float otherwise) const {
    const Property* found = Find(property);
    return found ? found->value.x : otherwise;
}

Vector4 Material::GetVector(std::string_view property, const Vector4& otherwise) const {
    const Property* found = Find(property);
    return found ? found->value : otherwise;
}

Color Material::GetColor(std::string_view property, const Color& otherwise) const {
    const Property* found = Find(property);
    return found ? Color{found->value.x, found->value.y, found->value.z, found->value.w} : otherwise;
}

void Material::Set(std::string_view property, const Vector4& value) {
    Property* found = const_cast<Property*>(Find(property));
    // A new property skips the comparison, so adding one counts even when its value is zero: Has()
    // answers differently from then on.
    if (!found)
        found = &properties.emplace_back(Property{std::string(property), {}});
    else if (found->value == value)
        return;
    found->value = value;
    ++version;
}

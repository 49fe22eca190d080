#pragma once
// How resources are shown: their names and pictures, and large amounts in short.

#include <string>

#include "config/types/ResourceType.h"

enum class EnumBuildingType : int32_t;

namespace ResourceSpec {

std::string GetResourceNameByType(EnumWorldResourceType resourceType);
std::string GetResourceIconByType(EnumWorldResourceType resourceType);  // a sprite
EnumWorldResourceType GetResTypeByBuildingType(EnumBuildingType type);  // wood for buildings that produce none
inline std::string GetResourceIconByBuildingType(EnumBuildingType type) {
    return GetResourceIconByType(GetResTypeByBuildingType(type));
}

}  // namespace ResourceSpec

namespace ResourcePresentSpec {

enum class ResourcePresentMode { Normal = 0, Zh = 1, TW = 2 };

ResourcePresentMode CurrentMode();
void SetCurrentMode(ResourcePresentMode mode);
void QueryMode();  // by language and publish channel
// 1299 is "1.2K", or 12999 "1.2万".
std::string GetFormattedResourceString(double resource);
std::string GetFormattedMoney(double money);  // "12.3"

}  // namespace ResourcePresentSpec

namespace MaterialSpec {
std::string GetMaterialSprName(const std::string& material);  // a hero material's icon, by its kind in the name
}

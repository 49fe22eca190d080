/*
 * Keeps a set of shader names, read from one template, and checks requested names against it.
 * CacheShader has to come first: before it, and after Destory, no name is known.
 */
#include "towerdefence/game/assets/ShaderManager.h"

#include <optional>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "towerdefence/game/assets/ABLoader.h"

namespace TD::ShaderManager {
namespace {
Slot<std::optional<std::set<std::string>>> m_ShaderList;
}

void CacheShader() {
    if (IsLoadedShader()) return;
    // The set exists from here on, so a failed load also counts as loaded, with no names, until
    // Destory.
    std::set<std::string>& names = m_ShaderList->emplace();
    const Ref<Template> shaders = ABLoader::LoadTemplate("shader/shaderslist.jpg");
    if (!shaders) return;
    for (const std::string& name : shaders->Tree()->Get<ShadersList>()->list) names.insert(name);
    // An empty name must not stay, since GetShaderAllowNull returns one to mean unknown.
    if (names.erase("")) Log::Error("ShadersList has null shader, please check");
    Log::Info("{0} shaders are loaded", names.size());
}

bool IsLoadedShader() { return m_ShaderList->has_value(); }

std::string GetShaderAllowNull(const std::string& name) {
    return IsLoadedShader() && (*m_ShaderList)->contains(name) ? name : "";
}

std::string GetShader(const std::string& name) {
    if (!GetShaderAllowNull(name).empty()) return name;
    Log::Error("No such shader: {0}", name);
    return "Mobile/Diffuse";
}

void Destory() { m_ShaderList->reset(); }

}  // namespace TD::ShaderManager

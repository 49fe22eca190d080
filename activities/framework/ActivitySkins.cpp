/*
 * Finds the festive variant of a name by adding the festival after an underscore, and falls back
 * to the plain name where a text or picture is missing. The controller looks up rows of the skin
 * tables and keeps the state of the sale, which ParseInitExtData fills and ClearActivityEvent
 * empties. Views get their festival from InitSkinTools before they ask for names, while infos pass
 * in their own.
 */
#include "activities/framework/ActivitySkins.h"

#include <algorithm>

#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/EventTables.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/controls/UIHotImage.h"
#include "ui/loading/CloudAnimView.h"

Ptr<const Holiday_Activity_SkinConfigLine> ActivitySkinController::GetActivitySkinConfig(EnumActivityEventType type) {
    if (!IsNamed(type)) return nullptr;
    return Holiday_Activity_SkinConfig::LastBy<&Holiday_Activity_SkinConfigLine::Type>(static_cast<int32_t>(type));
}

Ptr<const Holiday_Scene_SkinConfigLine> ActivitySkinController::GetSceneSkinConfig(std::string_view name) {
    return name.empty() ? nullptr : Holiday_Scene_SkinConfig::LastBy<&Holiday_Scene_SkinConfigLine::Name>(name);
}

EnumCloudView ActivitySkinController::GetSceneCloudType() {
    // May be asked while there are no systems or no player yet; the curtain is then the default
    // one.
    const Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    const bool hasSkin = player && GetSceneSkinConfig(player->DataConfig.Switch.ClientSwitches.SceneCloud);
    return hasSkin ? EnumCloudView::MetalWarHead : EnumCloudView::Default;  // there is only one festive curtain
}

bool ActivitySkinController::IsInActivityList(EnumActivityEventType type) const {
    return std::ranges::count(mActivityEventTypes, type) > 0;
}

void ActivitySkinController::ClearActivityEvent() {
    mActivityEventTypes.clear();
    Gift = Gold = false;
}

void ActivitySkinController::ParseInitExtData(const SFSObject& data) {
    const SFSObject sale = data.GetSFSObject("black_friday");
    // Data without a sale change nothing, so an earlier sale stays until ClearActivityEvent.
    if (!sale) return;
    sale.Take("act", mActivityEventTypes).TakeFlag("gift", Gift).TakeFlag("gold", Gold);
}

void ShowFestivalPoster(UIHotImage& poster, const ActivityInfo& info) {
    if (info.DisplayPoster.empty()) return;
    poster.SetActive(true);
    poster.SetHotImageId(info.DisplayPoster);
}

namespace SkinViewExtends {

std::string getString(const std::string& name, const std::string& festival) {
    // An empty festival adds no underscore, so callers needn't test for one.
    return festival.empty() ? name : name + "_" + festival;
}

std::string GetString(const std::string& name, const std::string& festival, bool isAdd) {
    return isAdd ? getString(name, festival) : name;
}

std::string GetString(std::string name, const std::vector<std::string>& postfix) {
    // Each postfix goes onto the result of the one before: "icon" with "a", "" and "b" gives
    // "icon_a_b".
    for (const std::string& each : postfix) name = getString(name, each);
    return name;
}

std::string GetSkinString(const ISkinTools& view, const std::string& name) { return getString(name, view.Festival); }

std::string GetSkinString(const DefaultSkinActivityInfo& info, const std::string& name) {
    return getString(name, info.Festival);
}

Ref<Sprite> GetSkinSprite(const ISkinTools& view, const std::string& spriteName) {
    return SpriteCollectionManager::GetSprite(GetSkinSpriteName(view, spriteName));
}

std::string GetSkinSpriteName(const ISkinTools& view, const std::string& spriteName) {
    const std::string skinned = GetSkinString(view, spriteName);
    // Tests whether the festive sprite has a path; the plain name is returned untested.
    return SpritePathHelperGame::GetSpritePathByName(skinned).empty() ? spriteName : skinned;
}

std::string GetLangString(const ISkinTools& view, const std::string& key) {
    const std::string skinned = Lang::Find(GetSkinString(view, key));
    return skinned.empty() ? Lang::GetString(key) : skinned;
}

void InitSkinTools(ISkinTools& view, const DefaultSkinActivityInfo& info) {
    if (info.Skin != DefaultSkinActivityInfo::NoSkin) view.Festival = info.Festival;
}

void InitSkinView(ISkinView& view, const DefaultSkinActivityInfo& info) {
    InitSkinTools(view, info);
    // InitSkinTools must have run, as ShowSkin reads the festival it sets. Skin is tested again
    // because the view may already have held a festival of its own.
    if (info.Skin != DefaultSkinActivityInfo::NoSkin && ShowSkin(view)) view.ResetPrefabGraphic();
}

}  // namespace SkinViewExtends

#pragma once
// What festivals and sales change in the looks of events and scenes.

#include "app/KelBaseSystem.h"

enum class EnumActivityEventType : int32_t;
class ActivityInfo;
class ActivitySystem;
class DefaultSkinActivityInfo;
class Sprite;
class UIHotImage;
enum class EnumCloudView;
struct Holiday_Activity_SkinConfigLine;
struct Holiday_Scene_SkinConfigLine;

class ActivitySkinController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    static Ptr<const Holiday_Activity_SkinConfigLine> GetActivitySkinConfig(EnumActivityEventType type);
    static Ptr<const Holiday_Scene_SkinConfigLine> GetSceneSkinConfig(std::string_view name);
    static EnumCloudView GetSceneCloudType();  // the curtain between two scenes

    // ---- the sale ----
    bool Gift = false, Gold = false;  // whether packs and gold take part
    std::string DiscountIapIconName;
    bool IsInActivityList(EnumActivityEventType type) const;
    void ClearActivityEvent();  // the sale is over
    void SetDiscountIcon(const std::string& icon) { DiscountIapIconName = icon; }
    void ParseInitExtData(const SFSObject& data);

private:
    std::vector<EnumActivityEventType> mActivityEventTypes;
};

// The picture at the top of an event's page. The template has the usual one, or hides the place; a festival's own
// replaces it.
void ShowFestivalPoster(UIHotImage& poster, const ActivityInfo& info);

// What wears a festival's look, and a view that also changes its pictures for it (there is none yet).
struct ISkinTools {
    std::string Festival;
};
struct ISkinView : ISkinTools {
    virtual ~ISkinView() = default;
    virtual void ResetPrefabGraphic() = 0;
};

namespace SkinViewExtends {

std::string getString(const std::string& name, const std::string& festival);              // name_festival
std::string GetString(const std::string& name, const std::string& festival, bool isAdd);  // without isAdd: name
std::string GetString(std::string name, const std::vector<std::string>& postfix);         // name_postfix_postfix...
// With the festival of the view, or of the event.
std::string GetSkinString(const ISkinTools& view, const std::string& name);
std::string GetSkinString(const DefaultSkinActivityInfo& info, const std::string& name);
inline bool ShowSkin(const ISkinTools& view) { return !view.Festival.empty(); }

// The text or picture of the festival, or the plain one where the festival has none.
Ref<Sprite> GetSkinSprite(const ISkinTools& view, const std::string& spriteName);
std::string GetSkinSpriteName(const ISkinTools& view, const std::string& spriteName);
std::string GetLangString(const ISkinTools& view, const std::string& key);

// Each gives the view the info's festival, if that wears a skin.
void InitSkinTools(ISkinTools& view, const DefaultSkinActivityInfo& info);
void InitSkinView(ISkinView& view, const DefaultSkinActivityInfo& info);

}  // namespace SkinViewExtends

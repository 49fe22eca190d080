#pragma once
// An object at a place of the campaign's map: a model that can be tapped, with HUDs above it.
//
//   void BossGameLevelEntity::Refresh() {
//       ShowModel("Boss");                                           the one that it has stays
//       if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level)) plate->Show(boss.Level, boss.Name);
//   }
//
// Each launch requests everything again; a model or HUD that isn't requested disappears.

#include <typeinfo>

#include "battle/campaign/RTSZoneLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "scene/properties/HangPointProperty.h"

enum class EnumZoneNodeAttachment { None = -1, Level = 0, Head = 1, Center = 2, Max = 3 };

class RTSZoneNodeEntity : public SceneEntity {
public:
    using Point = EnumZoneNodeAttachment;
    static constexpr const char* NODE_RES_PATH = "Zone/Prefab/";
    static AssetBundleLocator BundleOf(const std::string& asset);  // of the map's own objects

    explicit RTSZoneNodeEntity(std::string name) : SceneEntity(EntityType::RTSZoneBuilding), Name(std::move(name)) {}
    void InitZoneNodeEntity(RTSZoneLayer& zone, Ptr<Node> place, int32_t index);

    const std::string Name;  // by which the tutorial finds it
    int32_t Index = 0;       // of its kind, from 1

    void Launch();  // shows it as the data are now
    Ptr<Node> Place() const { return mPlace; }
    virtual void LocateByCamera();
    void LocateByCameraGradiently();
    void Clear() override;

protected:
    virtual void Refresh() {}

    RTSZoneLayer& Zone() const { return *mZone; }
    void ShowModel(const std::string& asset);
    void ShowRemoteModel(const AssetBundleLocator& bundle, const std::string& asset);
    void PlayAnim(const std::string& name);
    Ptr<Node> GetAttachmentNode(Point point) const;  // the place itself if it shows no model
    void CloseOwnBubble();
    void RegisterColliders();  // of all that is active at its place

    // The plate of this kind over the place, made at the first call; none while a remote model is being downloaded. A
    // negative z of the offset moves it down on the screen.
    template <class HUD>
    Ref<HUD> Hud(Point point, const Vector3& offset = {}) {
        if (Ref<UIItem> kept = TakeKept(typeid(HUD))) return Cast<HUD>(kept);
        Ptr<HudView> huds = HudOfScene();
        Ref<HUD> hud = huds ? huds->CreateHud<HUD>(GetAttachmentNode(point), offset) : nullptr;
        if (hud) mHuds.push_back(hud);
        return hud;
    }
    void AddHud(Ref<UIItem> hud) {  // one that was made elsewhere
        if (hud) mHuds.push_back(hud);
    }
    template <class HUD>
    void DropHudOf() {
        DropHudsOfType(typeid(HUD));
    }

private:
    Ptr<HudView> HudOfScene() const;
    Ref<UIItem> TakeKept(const std::type_info& type);
    void DropHudsOfType(const std::type_info& type);
    void DropHuds(RefList<UIItem>& huds);
    void DropModel();

    RTSZoneLayer* mZone = nullptr;
    Ref<Node> mPlace;
    Ref<RenderNodesProperty> mRender;
    Ref<RenderNodesRemoteProperty> mRemote;
    std::string mAsset;
    bool mIsRequested = false;  // the running launch has requested it
    RefList<UIItem> mHuds;      // over the place now
    RefList<UIItem> mKept;      // while it is launched: those of before that haven't been requested again
};

#pragma once
// Connects a scene with the screen: its bar, the names and bars over its objects, touches, and the back key.

#include "engine/math/RapidVector2Int.h"
#include "scene/core/SceneLayer.h"
#include "scene/input/InputFilter.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/UIMainItems.h"
#include "ui/core/UIManager.h"
#include "ui/main/HudView.h"

enum class MainUIActionBarType {
    UIMain = 0,  // nobody uses it: the main screen is UIMainTD
    UIMainTD = 1,
    RTSZoneView = 2,
    RTSBattleView = 3,
    VisitBuildingUIMain = 4
};

// Values that the main views watch. Any code that knows a value sets it.
struct UIViewDataManager {
    ReactiveProperty<::SceneType> SceneType;                   // the one entered last
    ReactiveProperty<RapidVector2Int> WorldMapNavigatorCoord;  // the middle of what is seen of the world map
    ReactiveProperty<Vector2> HomeIndicatorCoord;              // the same place in the world; nobody uses it yet
    ReactiveProperty<bool> ShowBuildQueueCellList;             // the build queues show their list, or are to
    ReactiveProperty<bool> UpdateState;                        // the map tells the main screen to look at it again
};

class UIViewLayer : public ILayerInterface {
public:
    explicit UIViewLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::Common),
          inputFilter(Make<InputFilterProperty>(context)) {}

    UIViewDataManager DataManager;
    UIMainItemCreater Creater;  // of the main views' items
    InputFilterProperty& Inputfilter() { return *inputFilter; }
    // In front of the scene, and in front of the views. None in scenes without objects that have names or bars.
    Ptr<::HudView> HudView() const { return hudView; }
    Ptr<::HudView> CoverLayerHudView() const { return coverLayerHudView; }
    void SimulateClickGround() { inputFilter->PressInputProperty->SimulateClickGround(); }
    static void HideHud();  // no building is selected any more

    // ---- the bars of the scenes ----
    // A feature names the class of its bar when it is loaded. A scene for which no feature does that has no bar.
    template <class BAR>
    void RegisterMainUIActionBar(MainUIActionBarType kind) {
        barClasses.Set(kind, []() -> Ref<UIActionBarBaseView> { return UIManager::CreateActionBarView<BAR>(); });
    }
    Ptr<UIActionBarBaseView> GetMainUIActionBar(MainUIActionBarType kind) const;  // none once it is closed
    void SetMainUIActionBar(MainUIActionBarType kind, Ref<UIActionBarBaseView> actionBar) { bars.Set(kind, actionBar); }
    void CreateMainUI() { CreateHidden(MainUIActionBarType::UIMainTD); }
    Ptr<UIActionBarBaseView> MainUI() const { return GetMainUIActionBar(MainUIActionBarType::UIMainTD); }
    Ptr<UIActionBarBaseView> ZoneView() const { return GetMainUIActionBar(MainUIActionBarType::RTSZoneView); }
    Ptr<UIActionBarBaseView> BattleView() const { return GetMainUIActionBar(MainUIActionBarType::RTSBattleView); }
    Ptr<UIActionBarBaseView> VisitBuildingUIMain() const {
        return GetMainUIActionBar(MainUIActionBarType::VisitBuildingUIMain);
    }

    void OnPending() override;
    void OnUpdate() override;
    void OnLateUpdate() override { UpdateHud(); }
    Routine OnPreSwitch(SceneType from, SceneType to) override;
    Routine OnSwitching(SceneType from, SceneType to) override;
    Routine OnPreEnter(SceneType from, SceneType to) override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    void OnPreLeave() override;
    void OnDestroy() override { UIManager::CloseAllView(); }

private:
    void InputTick();
    void UpdateHud();
    bool OnBackKey();
    bool CloseMenu();
    void GoBackFrom(SceneType scene);
    void GoHomeFromZone();
    void LeaveBattle();
    bool AskToQuit();

    void CreateHidden(MainUIActionBarType kind);
    void CreateAnew(MainUIActionBarType kind);
    void CreateHudView();
    void CloseHudView();
    void WireInput(SceneType type);

    Ref<InputFilterProperty> inputFilter;
    OrderedMap<MainUIActionBarType, Ref<UIActionBarBaseView> (*)()> barClasses;
    OrderedMap<MainUIActionBarType, Ref<UIActionBarBaseView>> bars;
    Ref<::HudView> hudView, coverLayerHudView;
};

/*
 * Shows the editor's menu, the record lists it opens and the buttons for the unit selected on the
 * map. Menu buttons and MainView_Click messages both end in OnMenuEntry, which opens a list, a
 * property window or the trial battle. Messages from the map set the selected ids, and the unit
 * buttons follow from these. The units themselves live in the battle layer's EditorConfigs, where
 * they are looked up by id when needed.
 */
#include "battle/editor/EditorMainView.h"

#include "battle/BattleMessages.h"
#include "battle/combat/BattleContainers.h"
#include "battle/editor/EditorPropertyCells.h"
#include "battle/editor/EditorRecordView.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"

using Type = EnumEditorViewType;

void EditorMainView::OnBind(Binder& node) {
    constexpr struct {
        const char* path;
        Type type;
    } buttons[] = {
        {"TopNode/mBtnUnit", Type::Unit},           {"TopNode/mBtnWeapon", Type::Weapon},
        {"TopNode/mBtnEffect", Type::Effect},       {"TopNode/mBtnUpgrade", Type::Upgrade},
        {"TopNode/mBtnClose", Type::CloseAll},      {"TopNode/mBtnEditorMap", Type::EditorMap},
        {"TopNode/mBtnPreBattle", Type::PreBattle}, {"TopNode/mBtnExport", Type::Export},
    };
    // The type is copied into the handler, as the loop variable and the table are gone when a
    // button is pressed.
    for (const auto& button : buttons) node(button.path, [this, type = button.type] { OnMenuEntry(type); });
    node("CenterNode", mRecordsPart);
    node("BottomNode", mUnitButtons);
    node("BottomNode/mBtnEditorUnit", &EditorMainView::OnClickEditorUnit);
    node("BottomNode/mBtnRemoveUnit", &EditorMainView::OnClickRemoveUnit);
}

void EditorMainView::OnInitializeComponent() {
    mUnitButtons->SetActive(false);
    MessageBroker::Receive<EditorRTSMessage>({this, &EditorMainView::OnMessage}).AddTo(Disposables());
    const Ref<RTSBattleLayer> layer = RTSBattleLayer::Find();
    // Puts the units that are already in the list back on the map, so a map survives a new view,
    // such as after a trial fight.
    for (const Ref<BattleUnitConfig>& config : layer->UnitConfigs->EditorConfigs)
        layer->BattleMapArrangement->CreateEditorUnit(std::to_string(config->ConfigID), config);
}

// ---- the menu ----

void EditorMainView::OnMenuEntry(Type type) {
    switch (type) {
        case Type::Unit:
        case Type::Weapon:
        case Type::Effect:
        case Type::Upgrade: return ShowRecords(type);
        // Closes the lists and brings the unit buttons back if a unit is still selected.
        case Type::CloseAll:
            for (const auto& [each, view] : mRecordViews) view->Hide();
            return ShowUnitButtons();
        case Type::Export:
            return EditorPropertyDetailFactory::CreatePropertyDetailView(
                EditorPropertyModelFactory::CreatePropertyModel_Export());
        case Type::EditorMap:
            return EditorPropertyDetailFactory::CreatePropertyDetailView(
                EditorPropertyModelFactory::CreatePropertyModel_EditorMap());
        case Type::PreBattle:
            // "Start a battle with these records?"
            UIManager::CreateCustomConfirmAlert("以当前配置进入战斗？", &RTSEditorProvider::StartPreBattle);
            return;
        default: return;
    }
}

// Shows one list and hides the others. The hiding comes first: the lookup after it adds a null
// entry for a type not opened before, which the loop would otherwise call.
void EditorMainView::ShowRecords(Type type) {
    for (const auto& [each, view] : mRecordViews) view->Hide();
    // A reference into the map, so the view made below is stored there and found again next time.
    Ref<EditorRecordView>& view = mRecordViews[type];
    if (view) {
        view->Show();
    } else {
        view = Make<EditorRecordView>(type);
        AddSubItemInstanceToNode(view, mRecordsPart);
    }
    // Hidden while a list is open. The selection itself stays, which is how closing the lists can
    // restore them.
    mUnitButtons->SetActive(false);
}

void EditorMainView::OnMessage(const EditorRTSMessage& message) {
    if (message.Message == EnumEditorMessage::MainView_Click) {
        Type type{};
        RTS_UNIT_TYPE unitType{};
        // The menu entry is handled before the tab, because it may create the unit list that the
        // tab belongs to. If that list hasn't been opened yet, the tab is ignored.
        if (ParseEnum(message.Value, type)) OnMenuEntry(type);
        if (ParseEnum(message.Value2, unitType) && mRecordViews.contains(Type::Unit))
            mRecordViews[Type::Unit]->ShowTab(unitType);
        return;
    }
    const bool isUnit = message.Message == EnumEditorMessage::Map_Unit_Click;
    // A message other than a click on a unit, such as one on empty ground, clears both ids to -1.
    mSelectedUnitId = isUnit ? message.ID : -1;
    mSelectedEntityId = isUnit ? message.EntityId : -1;
    ShowUnitButtons();
}

// ---- the unit that is selected on the map ----

void EditorMainView::ShowUnitButtons() { mUnitButtons->SetActive(mSelectedUnitId != -1 || mSelectedEntityId != -1); }

// Null if nothing is selected or the unit has left the list meanwhile.
Ref<BattleUnitConfig> EditorMainView::SelectedUnit() const {
    for (const Ref<BattleUnitConfig>& config : RTSBattleLayer::Find()->UnitConfigs->EditorConfigs)
        if (config->ID == mSelectedUnitId) return config;
    return nullptr;
}

void EditorMainView::OnClickEditorUnit() {
    const Ref<BattleUnitConfig> unit = SelectedUnit();
    if (!unit) return UIManager::CreateToast("未选中单元");  // "No unit is selected"
    EditorPropertyDetailFactory::CreatePropertyDetailView(
        EditorPropertyModelFactory::CreatePropertyModel_EditorUnit(unit));
}

void EditorMainView::OnClickRemoveUnit() {
    if (!SelectedUnit()) return;
    // Runs after the player confirms and reads the ids at that time. The removal must precede the
    // message: this view receives Map_Empty_Click too, and it resets the ids and hides the
    // buttons.
    const auto remove = [this] {
        RTSBattleLayer::Find()->BattleMapArrangement->RemoveCfgUnit(mSelectedEntityId, mSelectedUnitId);
        MessageBroker::Publish(EditorRTSMessage{EnumEditorMessage::Map_Empty_Click});
    };
    UIManager::CreateConfirmAlert("确认删除选中单元？", {this, remove});  // "Delete the selected unit?"
}

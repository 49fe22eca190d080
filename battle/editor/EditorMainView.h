#pragma once
// The controls of the battle editor (RTSEditorProvider.h). The battle's view shows them instead of its own controls:
//
//   if (gameType == EnumRTSGameType::RTS_Editor) AddSubitemToNode<EditorMainView>(mBattleUiNode);

#include <map>

#include "battle/editor/RTSEditorProvider.h"
#include "ui/core/UIObject.h"

class BattleUnitConfig;
class EditorRecordView;
struct EditorRTSMessage;

class EditorMainView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnMessage(const EditorRTSMessage& message);
    void OnMenuEntry(EnumEditorViewType type);
    void ShowRecords(EnumEditorViewType type);
    void ShowUnitButtons();
    void OnClickEditorUnit();
    void OnClickRemoveUnit();
    Ref<BattleUnitConfig> SelectedUnit() const;

    std::map<EnumEditorViewType, Ref<EditorRecordView>> mRecordViews;  // each is created when first opened
    int32_t mSelectedUnitId = -1, mSelectedEntityId = -1;
    Ref<Node> mRecordsPart, mUnitButtons;
};

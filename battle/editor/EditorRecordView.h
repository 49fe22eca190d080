/*
 * The kind is fixed at construction and nothing here stores records, only an index into the shared
 * config, so several views can work on the same data.
 */
#pragma once
// Shows the records of one kind in the battle editor, and changes them: units, weapons, effects or upgrades.

#include "battle/editor/RTSEditorProvider.h"
#include "ui/core/UIObject.h"

class EditorRTSOperateCamera;
class IPropertyModel;
class RawImage;
class RenderTextureImageHandle;
struct EditorRecordKind;

class EditorRecordView : public UIItem {
public:
    explicit EditorRecordView(EnumEditorViewType type);

    void ShowTab(RTS_UNIT_TYPE type);  // of the units

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnDestroy() override;
    void ShowIds();
    void ShowRecord(int32_t index);  // -1: none
    void AddLevelValues(RefList<IPropertyModel>& rows);
    void ShowModel();
    void OnTopTabChange(int32_t index);
    void OnClickAdd();
    void OnClickDelete();
    void OnClickCreateUnit();
    void CopyRecord(const std::string& id);
    void DeleteRecord(const std::string& id);

    int32_t Count() const;
    // Points into the config's list and is valid only until that list is resized.
    void* Record(int32_t index) const;
    std::string& IdOf(int32_t index) const;
    int32_t IndexOf(const std::string& id) const;  // -1: none

    // Refers to an entry of a constant table, which outlives the view.
    const EditorRecordKind& mKind;
    int32_t mShownIndex = -1;  // -1: none
    // Changed only through the tabs, which just the unit view listens to.
    RTS_UNIT_TYPE mUnitType = RTS_UNIT_TYPE::RTS_UNIT_ALL;
    Ref<TableView> mIds, mProperties;
    Ref<StyledTabView> mTabs;
    Ref<Node> mCreateUnitButton, mRefreshButton, mModelPart;
    Ref<RawImage> mModelImage;
    Ref<RenderTextureImageHandle> mPreview;
    // Created only for kinds that have a model, and null for the others.
    Ref<EditorRTSOperateCamera> mCameraControls;
};

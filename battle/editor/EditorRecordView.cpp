/*
 * Drives four kinds of editor views from one table: a kind names its asset, its list in the
 * config, the fields to show and its texts. Records are reached by index through field
 * descriptions, in the working config that RTSEditorProvider holds, so the same code serves units,
 * weapons, effects and upgrades. ShowIds fills the list on the left to pick from, a press leads to
 * ShowRecord, and that builds property models which write directly into the record, then draws its
 * model. mShownIndex is shared by these steps and is an index into the config, not a row number.
 * After a change that moves records, ShowRecord must run again, since the old models still point
 * at the former places.
 */
#include "battle/editor/EditorRecordView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/BattleMessages.h"
#include "battle/editor/EditorPropertyCells.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "ui/ViewParts.h"
#include "ui/display/RenderTextureImageHandle.h"

// ---- what each kind shows ----

struct EditorRow {
    // The label is what the user reads. The field is a path for FieldAt and may go into nested
    // records with dots, so the two can differ freely.
    const char *label, *field;
};

struct EditorRecordKind {
    EnumEditorViewType type;
    const char *asset, *records;  // of RTSCfgFile
    const char *copying, *deleting, *newId;
    std::span<const EditorRow> rows;
    // ShowModel looks up bundleName and assetName in the record, so a kind may set this only if
    // its records have both fields.
    bool hasModel;
};

namespace {

// The order here is the order on screen. FieldAt dereferences what it finds, so each path must
// name an existing field of the record.
constexpr EditorRow unitRows[] = {
    {"id", "id"},
    {"displayId", "display.displayId"},
    {"bundleName", "bundleName"},
    {"assetName", "assetName"},
    {"unitDisplayType", "unitDisplayType"},
    {"deadEffectId", "deadEffectId"},
    {"attributes", "attributes"},
    {"sight", "sight"},
    {"radius", "radius"},
    {"mover", "mover"},
    {"lifeMax", "life.lifeMax"},
    {"weapons", "weapons"},
    {"abilities", "abilities"},
};
constexpr EditorRow weaponRows[] = {
    {"id", "id"},
    {"minRange", "minRange"},
    {"maxRange", "maxRange"},
    {"装弹速度", "rate"},
    {"子弹数量", "projectileCount"},
    {"发射速度", "projectileRate"},
    {"子弹ID", "projectileId"},
    {"projectileType", "projectileType"},
    {"effects", "effects"},
    {"disableAI", "disableAI"},
    {"aimType", "aimType"},
    {"targetSortOption", "targetSortOption"},
    {"hitType", "hitType"},
    {"readyEffects", "readyEffects"},
    {"clipReadyEffects", "clipReadyEffects"},
    {"忽略子弹数量", "ignorProjectileCount"},
    {"prepareAnimationId", "prepareAnimationId"},
    {"技能通用特效", "indicatorId"},
    {"拖出技能特效", "indicatorIdOnDrag"},
    {"releaseType", "releaseType"},
};
constexpr EditorRow effectRows[] = {
    {"id", "id"},
    {"amounts", "amounts"},
    {"@params", "params"},
    {"bundleName", "bundleName"},
    {"assetName", "assetName"},
    {"relativeEffect", "relativeEffect"},
    {"upgradeId", "upgradeId"},
    {"upgradePos", "upgradePos"},
    {"replaceIndex", "replaceIndex"},
    {"exclusive", "exclusive"},
};
constexpr EditorRow upgradeRows[] = {{"id", "id"}, {"UpgradeId", "UpgradeId"}, {"UpgradeType", "UpgradeType"}};

// "Copy from an existing unit", "Delete a unit", "A new unit"; likewise for the others
constexpr EditorRecordKind kinds[] = {
    {EnumEditorViewType::Unit, "editorrtsunitview", "units", "从已存在的unit复制创建", "删除unit", "新创建的unit",
     unitRows, true},
    {EnumEditorViewType::Weapon, "editorrtsweaponview", "weapons", "从已存在的weapon复制创建", "删除weapon",
     "新创建的weapon", weaponRows, false},
    {EnumEditorViewType::Effect, "editorrtseffectview", "effects", "从已存在的effect复制创建", "删除effect",
     "新创建的effect", effectRows, true},
    {EnumEditorViewType::Upgrade, "editorrtsupgradeview", "upgrades", "从已存在的upgrade复制创建", "删除upgrade",
     "新创建的upgrade", upgradeRows, false},
};

struct UnitTab {
    RTS_UNIT_TYPE type;
    const char* title;
};
// The position in this table is the tab's index. The titles, ShowTab and OnTopTabChange all rely
// on it, so reordering the entries moves the tabs consistently.
constexpr UnitTab unitTabs[] = {
    {RTS_UNIT_TYPE::RTS_UNIT_ALL, "All"},          {RTS_UNIT_TYPE::RTS_UNIT_SOLDIER, "Soldiers"},
    {RTS_UNIT_TYPE::RTS_UNIT_BOSS, "Bosses"},      {RTS_UNIT_TYPE::RTS_UNIT_BUILD, "Houses"},
    {RTS_UNIT_TYPE::RTS_UNIT_PROJECTILE, "Shots"}, {RTS_UNIT_TYPE::RTS_UNIT_OTHER, "Others"},
};

// Looks up the kind's list by name in the working config. The Field is copied out before the
// temporary FieldList ends, and its member pointer leads to the config's own list, so changes
// through it are kept.
Field RecordsOf(const EditorRecordKind& kind) {
    return *FieldList(RTSEditorProvider::InitCfgFile()).Find(kind.records);
}

// Finds a field of a record by a path such as "life.lifeMax".
Field FieldAt(void* record, const FieldType& type, std::string_view path) {
    FieldList members;
    type.list(record, members);
    // For "life.lifeMax" the dot is at 4: "life" is found first, then the call repeats inside it
    // with "lifeMax". Without a dot, substr takes the whole path and the field found is the
    // result.
    const size_t dot = path.find('.');
    const Field field = *members.Find(path.substr(0, dot));
    return dot == path.npos ? field : FieldAt(field.member, *field.type, path.substr(dot + 1));
}

class EditorRTSCell : public UIItem {
public:
    Callback<> OnSelect;

    void Present(const std::string& id, bool selected) {
        mId->SetText(id);
        mBackground->SetSprite(
            SpriteCollectionManager::GetSprite(selected ? "S_list_common_bg5" : "S_list_common_bg2"));
    }

private:
    void OnBind(Binder& node) override {
        node("mValue", mId);
        // OnSelect is read at the moment of the press, so the cell runs whatever handler ShowIds
        // gave it last.
        node("", mBackground, [this] { OnSelect(); });
    }
    Ref<StyledText> mId;
    Ref<AdvancedImage> mBackground;
};

}  // namespace

// Moves the camera that shows the model.
class EditorRTSOperateCamera : public UIItem {
public:
    // The picture has to be stored before Place, which does nothing without one. A newly shown
    // model starts at the same position as the mNormal button.
    void ShowOperateCamera(Ref<RenderTextureImageHandle> handle) {
        mPicture = std::move(handle);
        Place({0, 5, 8});
        Show();
    }

private:
    void OnBind(Binder& node) override {
        // Makes a handler that moves from wherever the camera is now, so presses add up: from {0,
        // 5, 8}, two presses of mArrowForward lead to {0, 5, 6}. The three buttons below set fixed
        // positions instead and so undo earlier steps.
        const auto step = [this](Vector3 by) { return [this, by] { Place(mPicture->GetRtCameraPos() + by); }; };
        node("mNear", [this] { Place({0, 2, 4}); });
        node("mNormal", [this] { Place({0, 5, 8}); });
        node("mFar", [this] { Place({0, 18, 20}); });
        node("mArrowLeft", step({1, 0, 0}));
        node("mArrowRight", step({-1, 0, 0}));
        node("mArrowUp", step({0, 1, 0}));
        node("mArrowDown", step({0, -1, 0}));
        // Forward lowers z and back raises it, in line with the fixed positions, where near has z
        // 4 and far has z 20.
        node("mArrowForward", step({0, 0, -1}));
        node("mArrowBack", step({0, 0, 1}));
    }

    void Place(Vector3 position) {
        if (mPicture) mPicture->MoveRtCamera(position);
    }

    Ref<RenderTextureImageHandle> mPicture;
};

// ---- records ----

EditorRecordView::EditorRecordView(EnumEditorViewType type)
    : mKind(*std::ranges::find(kinds, type, &EditorRecordKind::type)) {
    // The type must be one of those in kinds, because the search result is dereferenced unchecked.
    // For units the path becomes rts/prefab/editor/editorrtsunitview.assetbundle.
    SetAsset(Format("rts/prefab/editor/{0}.assetbundle", mKind.asset));
}

// Asks the config each time and caches nothing, so the loops in CopyRecord and DeleteRecord see
// the size as it is at that moment.
int32_t EditorRecordView::Count() const {
    const Field records = RecordsOf(mKind);
    return static_cast<int32_t>(records.type->count(records.member));
}

// The index must be within Count(). The pointer is good only until the list is resized, so fetch
// it again after adding or removing a record.
void* EditorRecordView::Record(int32_t index) const {
    const Field records = RecordsOf(mKind);
    return records.type->at(records.member, static_cast<size_t>(index));
}

// Returns the stored id itself, not a copy. CopyRecord assigns through it to name the new record.
std::string& EditorRecordView::IdOf(int32_t index) const {
    return *static_cast<std::string*>(FieldAt(Record(index), *RecordsOf(mKind).type->element, "id").member);
}

// Ids can repeat, as each copy of a kind gets the same newId until it is edited. The first match
// wins.
int32_t EditorRecordView::IndexOf(const std::string& id) const {
    for (int32_t i = 0; i < Count(); ++i)
        if (IdOf(i) == id) return i;
    return -1;
}

// ---- the view ----

void EditorRecordView::OnBind(Binder& node) {
    node("CCNode/TopNode/m_layerContent", mIds);
    node("CCNode/TopNode/IconNode", mModelPart);
    node("CCNode/TopNode/IconNode/Icon", mModelImage);
    node("CCNode/TopNode/IconNode/mRefresh3DView", mRefreshButton, &EditorRecordView::ShowModel);
    node("CCNode/TopNode/operateBtn/mBtnAdd", &EditorRecordView::OnClickAdd);
    node("CCNode/TopNode/operateBtn/mBtnDel", &EditorRecordView::OnClickDelete);
    node("CCNode/TopNode/operateBtn/mBtnCreateUnit", mCreateUnitButton, &EditorRecordView::OnClickCreateUnit);
    node("CCNode/CenterNode/m_layerProperty", mProperties);
    node("CCSprite/TopTab", mTabs);
}

void EditorRecordView::OnInitializeComponent() {
    // Only units get a tab listener, so for the other kinds mUnitType stays at RTS_UNIT_ALL.
    // ShowIds depends on that.
    const bool hasTabs = mKind.type == EnumEditorViewType::Unit;
    mTabs->SetActive(hasTabs);
    mRefreshButton->SetActive(mKind.hasModel);
    if (mKind.hasModel) {
        // The controls exist only for kinds with a model, and ShowModel returns before touching
        // them for the rest. They stay hidden until there is a picture to move around.
        mCameraControls = AddSubitemToNode<EditorRTSOperateCamera>(mModelPart);
        mCameraControls->Hide();
    }
    if (hasTabs) {
        std::vector<std::string> titles;
        for (const UnitTab& tab : unitTabs) titles.emplace_back(tab.title);
        mTabs->InitTabs(titles);
        mTabs->onTabChanged.AddListener({this, &EditorRecordView::OnTopTabChange});
    }
    ShowIds();
}

// Another view may have changed the records behind these rows.
void EditorRecordView::OnShow() {
    UIItem::OnShow();
    // With nothing selected there are no rows to rebuild, so -1 is skipped.
    if (mShownIndex >= 0) ShowRecord(mShownIndex);
}

void EditorRecordView::OnDestroy() {
    if (mPreview) mPreview->Dispose();
    UIItem::OnDestroy();
}

void EditorRecordView::ShowTab(RTS_UNIT_TYPE type) {
    const UnitTab* found = std::ranges::find(unitTabs, type, &UnitTab::type);
    // The distance from the start of the table is the tab's index: RTS_UNIT_BUILD gives 3. A type
    // without a tab selects the first, which shows all units.
    mTabs->Select(found == std::end(unitTabs) ? 0 : static_cast<int32_t>(found - unitTabs));
}

void EditorRecordView::OnTopTabChange(int32_t index) {
    // An index outside the table is treated as the first tab.
    const bool isKnown = index >= 0 && index < std::ssize(unitTabs);
    mUnitType = unitTabs[isKnown ? index : 0].type;
    ShowIds();
}

void EditorRecordView::ShowIds() {
    // Holds indexes into the config, not row numbers. If the Bosses tab matches units 2 and 5, the
    // list has two rows and pressing the second shows record 5.
    std::vector<int32_t> shownIndexes;
    // The cast to RTSCfgUnit is reached only when a certain unit type is wanted. Weapons, effects
    // and upgrades always have RTS_UNIT_ALL here, so their records are never read as units.
    for (int32_t i = 0; i < Count(); ++i)
        if (mUnitType == RTS_UNIT_TYPE::RTS_UNIT_ALL || static_cast<RTSCfgUnit*>(Record(i))->UnitType == mUnitType)
            shownIndexes.push_back(i);
    ShowRows<EditorRTSCell>(mIds, shownIndexes, [this](EditorRTSCell& cell, int32_t index) {
        cell.Present(IdOf(index), index == mShownIndex);
        cell.OnSelect = {this, [this, index] {
                             ShowRecord(index);
                             // Comes after ShowRecord, because the cells compare their index with
                             // the new mShownIndex to choose their background.
                             mIds->RefreshDisplay();
                         }};
    });
    // Only lists whose units belong on a map have it.
    mCreateUnitButton->SetActive(mUnitType == RTS_UNIT_TYPE::RTS_UNIT_SOLDIER ||
                                 mUnitType == RTS_UNIT_TYPE::RTS_UNIT_BOSS ||
                                 mUnitType == RTS_UNIT_TYPE::RTS_UNIT_BUILD);
}

// An index of -1 clears the view: no rows are built, but the cells and the model are still
// updated, so nothing of the former record remains. CopyRecord and DeleteRecord call this even if
// the same record stays selected, as the models hold pointers into the list and must be made anew
// after it changes.
void EditorRecordView::ShowRecord(int32_t index) {
    mShownIndex = index;
    RefList<IPropertyModel> rows;
    if (index >= 0) {
        const FieldType& type = *RecordsOf(mKind).type->element;
        for (const EditorRow& row : mKind.rows) {
            // An edited id also appears in the list of ids, so that row alone asks for the list to
            // be drawn again.
            const bool isId = std::string_view(row.field) == "id";
            rows.push_back(EditorPropertyModelFactory::CreatePropertyModel_Field(
                row.label, FieldAt(Record(index), type, row.field),
                isId ? Callback<>(this, &EditorRecordView::ShowIds) : nullptr));
            if (std::string_view(row.field) == "mover")
                rows.back()->Value = "RTSCfgMover";  // it has no text of its own
        }
        AddLevelValues(rows);
    }
    EditorPropertyCellFactory::CreatePropertyCells(*this, mProperties, rows);
    ShowModel();
}

// A unit's own values, or those of an upgrade's effect.
void EditorRecordView::AddLevelValues(RefList<IPropertyModel>& rows) {
    // Stays null for weapons and effects, which then get no extra rows.
    RTSCfgLevelValues* values = nullptr;
    if (mKind.type == EnumEditorViewType::Unit) values = &static_cast<RTSCfgUnit*>(Record(mShownIndex))->upgrades;
    if (mKind.type == EnumEditorViewType::Upgrade) {
        std::vector<RTSCfgEffect>& effects = RTSEditorProvider::InitCfgFile().effects;
        // An upgrade holds no values itself: its UpgradeId is matched with the id of an effect,
        // and the rows edit that effect's values in place. The effect's own view doesn't list
        // them. If no effect matches, no rows are added.
        const auto found =
            std::ranges::find(effects, static_cast<RTSCfgUpgrade*>(Record(mShownIndex))->UpgradeId, &RTSCfgEffect::id);
        if (found != effects.end()) values = &found->upgrades;
    }
    if (!values) return;
    int32_t number = 0;
    for (RTSCfgUpgradeValueContainer& container : values->valueList) {
        // The container is taken by reference, so these fields point into the config and not into
        // a copy.
        const FieldList fields(container);
        // Counted before use, so the headings start at 1.
        ++number;
        rows.push_back(
            EditorPropertyModelFactory::CreatePropertyModel_Desc(Format("升级项【{0}】", number)));  // "Upgrade {0}"
        rows.push_back(EditorPropertyModelFactory::CreatePropertyModel_Field("类型", *fields.Find("type")));  // "Type"
        rows.push_back(
            EditorPropertyModelFactory::CreatePropertyModel_Field("数值", *fields.Find("upgrades")));  // "Values"
    }
}

void EditorRecordView::ShowModel() {
    // The former preview is released first, and the image is made fully transparent. Each early
    // return below therefore leaves an empty picture and not the model of the record shown before.
    if (mPreview) mPreview->Dispose();
    mPreview = nullptr;
    mModelImage->SetColor({1, 1, 1, 0});
    if (!mKind.hasModel) return;
    // Hidden here and shown again only at the end, once there is a new preview to control.
    mCameraControls->Hide();
    if (mShownIndex < 0) return;
    const FieldType& type = *RecordsOf(mKind).type->element;
    const auto text = [&](const char* field) {
        return *static_cast<std::string*>(FieldAt(Record(mShownIndex), type, field).member);
    };
    const std::string bundle = text("bundleName");
    if (bundle.empty()) return;
    const auto draw = [this](const Ref<Node>& model) {
        // A model that couldn't be loaded draws nothing.
        if (!model) return;
        const Vector2 size = mModelImage->GetNode()->Size();
        mPreview->SetRenderData(mModelImage, model, EnumRTViewType::RTS_EDITOR, static_cast<int32_t>(size.x),
                                static_cast<int32_t>(size.y));
        mPreview->SetRenderTexture();
    };
    // Assigned before LoadRender is called, because draw uses mPreview and would need it even if
    // the load finished at once.
    mPreview = Make<RenderTextureImageHandle>();
    mPreview->LoadRender(mModelImage->GetNode(), AssetBundleLocator::CreateWithFix(bundle), text("assetName"),
                         {this, draw});
    // The controls share this preview and put its camera at the starting position.
    mCameraControls->ShowOperateCamera(mPreview);
}

// ---- copying and deleting ----

void EditorRecordView::OnClickAdd() {
    // The dialog gets a title and a function to call with an id. The id need not be that of the
    // selected record.
    EditorRTSModifyProperty::Open(mKind.copying, {this, &EditorRecordView::CopyRecord});
}
void EditorRecordView::OnClickDelete() {
    EditorRTSModifyProperty::Open(mKind.deleting, {this, &EditorRecordView::DeleteRecord});
}

// The copy is inserted before the original.
void EditorRecordView::CopyRecord(const std::string& id) {
    const int32_t index = IndexOf(id);
    if (index < 0) return UIManager::CreateToast("创建失败！");  // "Not created!"
    const Field records = RecordsOf(mKind);
    // Makes room for one more record at the end. The list may move in memory, so the loop below
    // fetches each record afresh.
    records.type->resize(records.member, static_cast<size_t>(Count()) + 1);
    // Shifts from the end downwards, so that each record is copied on before it is overwritten.
    // Copying B in A, B, C gives four places: the last takes C, the third takes B, and the result
    // is A, B, B, C. The first B, at index, then becomes the copy with the new id.
    for (int32_t i = Count() - 1; i > index; --i) records.type->element->copy(Record(i), Record(i - 1));
    IdOf(index) = mKind.newId;
    // Selects the copy before the ids are drawn, so that its row is the highlighted one.
    ShowRecord(index);
    ShowIds();
    UIManager::CreateToast("创建成功！");  // "Created!"
}

void EditorRecordView::DeleteRecord(const std::string& id) {
    const int32_t index = IndexOf(id);
    if (index < 0) return UIManager::CreateToast("删除失败！");  // "Not deleted!"
    const Field records = RecordsOf(mKind);
    // Closes the gap from the front: deleting B in A, B, C first gives A, C, C, and the resize
    // below then drops the last. With the last record deleted the loop doesn't run.
    for (int32_t i = index; i + 1 < Count(); ++i) records.type->element->copy(Record(i), Record(i + 1));
    records.type->resize(records.member, static_cast<size_t>(Count()) - 1);
    // Keeps the selection on the same record. With record 3 shown, deleting 1 moves the selection
    // to 2, deleting 5 leaves it at 3, and deleting 3 clears it. With nothing shown, -1 is kept.
    if (index == mShownIndex)
        ShowRecord(-1);
    else
        ShowRecord(index < mShownIndex ? mShownIndex - 1 : mShownIndex);
    ShowIds();
    UIManager::CreateToast("删除成功！");  // "Deleted!"
}

void EditorRecordView::OnClickCreateUnit() {
    if (mShownIndex < 0) return UIManager::CreateToast("创建失败，未选中单元");  // "No unit is selected"
    // The edited config goes to the battle before the unit is created from its id, so that the
    // edits made here count for the new unit.
    RTSEditorProvider::ApplyCfgFile();
    UIManager::CreateToast("创建单元到场景中");  // "The unit is put on the map"
    RTSBattleLayer::Find()->BattleMapArrangement->CreateEditorUnit(IdOf(mShownIndex));
    // Sent last, to ask for the editor's views to be closed once the unit has been created.
    EditorRTSMessage message{EnumEditorMessage::MainView_Click};
    message.Value = EnumText(EnumEditorViewType::CloseAll);
    MessageBroker::Publish(message);
}

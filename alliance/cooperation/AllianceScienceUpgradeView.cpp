// The page of one research, or of one kind of super weapon.

#include "alliance/views/AllianceViewParts.h"
#include "city/buildings/conditions/UpgradeCondition.h"
#include "engine/text/Parse.h"
#include "engine/ui/PressMemory.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/SmallMoreDetail.h"

namespace {

using ConditionData = ScienceConditionData;

AllianceScienceDataProvider& Sciences() { return Alliances::System().ScienceDataProvider; }

// ---- what the next level asks ----

class AllianceScienceConditionAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    // The base gets no data of its own. The overrides below answer from this copy of the
    // condition, so the row doesn't depend on the list from which it was made.
    explicit AllianceScienceConditionAdapter(ConditionData data)
        : DefaultUpgradeConditionItemAdapter(nullptr), mCondition(std::move(data)) {
        // A prerequisite research alone has a config row to show. Its id comes as text, and a
        // missing row later leads to an empty icon and name.
        if (mCondition.Type == Type::ScienceCondition)
            mScience = Alliance_ScienceConfig::GetDataById(TypeExtension::ToInt(mCondition.ItemID));
    }

    std::string GetIcon() override {
        switch (mCondition.Type) {
            case Type::BuildCondition: return "territory_building_lv1";
            case Type::ScienceCondition: return mScience ? std::string(mScience->Icon) : "";
            case Type::SciencePartCondition: return "alliance_tech_icon";
            default: return "alliance_res_icon";
        }
    }
    // Levels read as a name and the level needed. Supplies and parts fall through to the last line
    // and read as stock against price, such as 1,200/5,000.
    std::string GetNameLabelText() override {
        const std::string level = " " + Lang::GetString(Lang::Level, mCondition.ItemNeed);
        if (mCondition.Type == Type::BuildCondition) return Lang::GetString(Lang::Fortress) + level;
        if (mCondition.Type == Type::ScienceCondition) return (mScience ? Lang::GetString(mScience->Name) : "") + level;
        return Format("{0:N0}/{1:N0}", mCondition.ItemHas, mCondition.ItemNeed);
    }
    EnumTextStyleColorOverride GetNameLabelColor() override { return WarnIf(!mCondition.IsReady()); }
    bool GetYesSpriteVisible() override { return mCondition.IsReady(); }
    bool GetNoSpriteVisible() override { return !mCondition.IsReady(); }
    bool GetOperationVisible() override { return false; }

private:
    using Type = ConditionData::ScienceConditionType;

    const ConditionData mCondition;
    Ptr<const Alliance_ScienceConfigLine> mScience;
};

// "1,5,0|2,8,0": an entry for each level, with its value, and 0 if that is a percentage.
SmallMoreDetailItemDataList LevelsOfScience(std::string_view information) {
    // The first line is the heading of the table: level on the left, bonus on the right.
    SmallMoreDetailItemDataList lines{
        {.ItemName = Lang::GetString("heroLevel_name"), .ContentList = {Lang::GetString(Lang::Bonus)}}};
    int32_t level = 0;
    for (std::string_view entry : Split(information, '|')) {
        // Counted before the entry is checked, so a malformed one is skipped without shifting the
        // rest: "1,5,0|x|3,9,0" gives lines for levels 1 and 3. The number in the entry itself
        // isn't read.
        ++level;
        const auto fields = Split(entry, ',');
        if (fields.size() < 3) continue;
        std::string value(fields[1]);
        // "1,5,0" reads 5%, and "1,5,1" reads 5.
        if (TypeExtension::ToInt(fields[2]) == 0) value += "%";
        lines.push_back({.ItemName = std::to_string(level), .ContentList = {value}});
    }
    return lines;
}

// ---- the page ----

class AllianceScienceUpgradeView : public UIAlertBody {
public:
    // Fills the whole page, both when it opens and after an alliance update. mScience has to be
    // set first, because ShowChange, SetUpCondition and MayResearch read it. The model must have
    // its config row: icon, help button and rights are taken from it.
    void SetUpgradeView(const AllianceScienceUpViewData& data) {
        mScience = data.Model;
        mTitle->SetText(data.ScienceName);
        mDescription->SetText(data.ScienceDesc);
        mLevel->SetText(mScience->LevelText());
        mIcon->SetHotImageId(std::string(mScience->Config->Icon));
        // Grey: it lacks prerequisites. In the tree, grey icons are those that aren't researched.
        ImageExtension::SetGrayForUI(mIcon, !Sciences().CheckScienceCondition(*mScience));
        mHelpButton->SetActive(!mScience->Config->Information.empty());

        const bool isWeapon = mScience->IsWeapon();
        ShowChange(mEffect, mScience->HasShownEffect(), data.Effect);
        ShowChange(mMaxCount, isWeapon, data.MaxNum);
        ShowChange(mRange, isWeapon, data.Range);
        ShowChange(mTime, isWeapon, data.Time);
        mEffectName->SetText(data.EffectName);
        mDeployType->SetText(data.DeployType);

        // At the highest level a hint takes the place of conditions and button, and no conditions
        // are asked for, as there is no next level that could have them.
        const bool hasNextLevel = !mScience->IsAtMaxLevel();
        mMaxLevelHint->SetActive(!hasNextLevel);
        mConditions->SetActive(hasNextLevel);
        mBottom->SetActive(hasNextLevel);
        if (hasNextLevel) SetUpCondition();
    }

private:
    using Change = AllianceScienceUpViewData::Change;
    struct ChangeRow {
        Ref<Node> Row, Arrow;
        Ref<StyledText> Now, Next;
    };

    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Top/science_icon", mIcon);
        node("Content/Top/science_icon/science_lv", mLevel);
        node("Content/Top/mLblDesc", mDescription)("Content/Top/help", mHelpButton,
                                                   &AllianceScienceUpgradeView::ShowLevels);
        node("Content/Effect/Name", mEffectName)("Content/MaxNum/Name", mDeployType);
        // The four rows have the same children, so one loop binds them: "Effect" gives
        // Content/Effect with its Now, Arrow and Next.
        for (const auto& [path, row] :
             {std::pair("Effect", &mEffect), {"MaxNum", &mMaxCount}, {"Range", &mRange}, {"Time", &mTime}}) {
            const std::string place = Format("Content/{0}", path);
            node(place, row->Row)(place + "/Now", row->Now)(place + "/Arrow", row->Arrow)(place + "/Next", row->Next);
        }
        // The same node as mDeployType above: it shows where the weapon can be built, and a press
        // on it explains that.
        node("Content/MaxNum/Name", [] { ToastOf("alliance_weapon_place_tip"); });
        node("Content/Range/Sign", [] { ToastOf("alliance_weapon_range_tip"); });
        node("Content/Time/Sign", [] { ToastOf("alliance_weapon_time_tip"); });
        node("Content/mLblMaxMsg", mMaxLevelHint)("Content/Conditions", mConditions)("Content/Conditions/List", mRows);
        node("Bottom", mBottom)("Bottom/mBtnResearch", mResearchButton, &AllianceScienceUpgradeView::Research);
    }

    void OnInitializeComponent() override {
        // Another officer may research it meanwhile, and the next level costs more.
        auto refresh = [this] {
            // Asks for new data by id instead of reusing the old model. If there is none any more,
            // the page stays as it is.
            if (const auto data = Sciences().GetAllianceScienceUpViewData(mScience->ItemId)) SetUpgradeView(*data);
        };
        MessageBroker::Receive<MsgAllianceUpdate>({this, refresh}).AddTo(Disposables());
    }

    // Shows the value of this level and, after an arrow, that of the next. The second half is
    // hidden at the highest level, and also where the level changes nothing: 3 and 3 read as a
    // plain 3, while 3 and 4 get the arrow.
    void ShowChange(const ChangeRow& row, bool isShown, const Change& change) {
        const bool changes = !mScience->IsAtMaxLevel() && change.Now != change.Next;
        row.Row->SetActive(isShown);
        row.Now->SetText(change.Now);
        row.Next->SetText(change.Next);
        row.Next->SetActive(changes);
        row.Arrow->SetActive(changes);
    }

    // Two separate marks on one button: unmet conditions make it unpressable, while a missing
    // right merely turns it grey. It has to stay pressable in the second case, or Research could
    // not tell the player what he lacks.
    void SetUpCondition() {
        const auto conditions = Sciences().GetScienceConditionDataList(mScience->ItemId);
        // With an empty list of conditions all_of is true, and the button is on.
        mResearchButton->SetInteractable(std::ranges::all_of(conditions, &ConditionData::IsReady));
        ImageExtension::SetGrayForUI(mResearchButton->GetNode(), !MayResearch());  // a press says why
        RefList<IUpgradeConditionItemAdapter> rows;
        // CommonUpgradeCellItem knows conditions by their adapter interface, so each is wrapped
        // before it goes into the table.
        for (const ConditionData& condition : conditions)
            rows.push_back(Make<AllianceScienceConditionAdapter>(condition));
        ShowRows<CommonUpgradeCellItem>(mRows, rows);
    }

    // The tab in the config decides which right is needed, not IsWeapon: tab 230000 asks for
    // ResearchTerritoryBuff, and any other value for ResearchSuperWeapon.
    bool MayResearch() const {
        const bool isNormal = mScience->Config->Tab == static_cast<int32_t>(AllianceScienceType::Normal);
        return Alliances::May(isNormal ? EnumAllianceAuthority::ResearchTerritoryBuff
                                       : EnumAllianceAuthority::ResearchSuperWeapon);
    }

    // Sends the id and changes nothing on the page, which is filled anew when MsgAllianceUpdate
    // arrives. The right is checked at the moment of the press, since it may have changed after
    // the page was drawn.
    void Research() {
        if (!MayResearch()) return UIManager::CreateCommonIconToast(Lang::GetString(Lang::NoRight));
        Alliances::System().DataHandler.SendResearchNewAllianceScience(mScience->ItemId);
    }

    // Reached through the help button, which SetUpgradeView shows only if the row has Information
    // to list.
    void ShowLevels() {
        OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})
            ->SetData(Lang::GetString(mScience->Config->Name), LevelsOfScience(mScience->Config->Information));
    }

    // Replaced with each refresh, so handlers read it when they run instead of capturing a model.
    Ref<AllianceScienceModel> mScience;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle, mLevel, mDescription, mEffectName, mDeployType;
    ChangeRow mEffect, mMaxCount, mRange, mTime;
    Ref<Node> mHelpButton, mMaxLevelHint, mConditions, mBottom;
    Ref<TableView> mRows;
    Ref<StyledButton> mResearchButton;
};

}  // namespace

// Without data for the id nothing opens. The view is opened first and filled second, because
// SetUpgradeView writes to nodes that OnBind has to have found.
void Alliances::ShowScience(int32_t id) {
    if (const auto data = Sciences().GetAllianceScienceUpViewData(id))
        OpenAlert<AllianceScienceUpgradeView>()->SetUpgradeView(*data);
}

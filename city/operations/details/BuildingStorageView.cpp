/*
 * Shows the packed buildings as a list of groups, with a picture, texts and effects for the
 * selected one. ShowStorageViewInfo fills the list and selects the first group. A click on another
 * goes to ShowStorageBuildingDetail, which stores the selection, fills the details and refreshes
 * the list.
 */
#include "city/operations/details/BuildingStorageView.h"

#include "app/localization/TimeTexts.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingModel.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "city/operations/BuildFocusView.h"
#include "ui/ViewParts.h"

namespace {

// Thousands are grouped, so 12500 becomes "12,500", and a percent line gets its sign after the
// number.
std::string StoredValueText(const BuffLineModel& line) {
    if (line.DisplayType == BuffLineDisplayType::Time)
        return TimeHelper::FormatDisplayTimeInSec(static_cast<int32_t>(line.BasicValue));
    // The format leaves out a 0: what a barracks unlocks next has only its name.
    return Format("{0:###,###}", line.BasicValue) + (line.DisplayType == BuffLineDisplayType::Percent ? "%" : "");
}

class BuildingStorageItem : public UIItem {
public:
    void Binding(const BuffLineModel& line, int index) {
        // Kept for the help button, whose handler is bound once and reads the tips at the click.
        mHelpContent = line.Tips;
        mStripe->SetActive(index % 2 == 1);
        mIcon->SetHotImageId(line.Icon);
        mName->SetText(line.Name);
        mValue->SetText(StoredValueText(line));
        // An addition of 1500 shows as "+1,500"; zero or less shows nothing.
        mAdd->SetText(line.BuffValue > 0 ? Format("+{0:###,###}", line.BuffValue) : "");
        mHelpButton->SetActive(!mHelpContent.empty());
    }

private:
    void OnBind(Binder& node) override {
        node("m_bg", mStripe);
        node("m_picNode", mIcon);
        node("m_nameLabel", mName);
        node("m_valueLabel", mValue);
        node("m_addLabel", mAdd);
        node("m_helpBtn", mHelpButton, [this] { GameHelpSpec::ShowHelpTips(mHelpContent); });
    }

    Ref<Node> mStripe, mHelpButton;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mValue, mAdd;
    std::string mHelpContent;
};

}  // namespace

void BuildingStorageView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("w10137"));  // "Storage"
}

void BuildingStorageView::OnBind(Binder& node) {
    node("content_part/storage_build_picture", mPicture);
    node("content_part/Texts/m_lvLabel", mLevel);
    node("content_part/Texts/m_nameLabel", mBuildingName);
    node("content_part/Texts/m_nextMsgLabel", mDescription);
    node("m_infoList", mBuildings);
    node("mDetailList", mEffects);
}

// Each group's model needs a config, which is used unchecked here. GenStorageBuildingListData
// starts no group without one.
void BuildingStorageView::ShowStorageViewInfo(const std::vector<StorageBuildingCellData>& groups) {
    const auto bind = [this](BuildBuildingItem& cell, const StorageBuildingCellData& group) {
        // The callback below holds its own reference to the model, so it doesn't depend on the
        // groups passed in.
        const Ref<BuildingModel> model = group.Model;
        cell.ShowBuilding(model->Config->Icon(), model->Level, group.BuildingNum, /*locked=*/false, model == mSelected);
        cell.OnSelect = {this, [this, model] { ShowStorageBuildingDetail(model); }};
    };
    ShowRows<BuildBuildingItem>(mBuildings, groups, bind);
    // With no groups the details are left untouched.
    if (!groups.empty()) ShowStorageBuildingDetail(groups[0].Model);
}

void BuildingStorageView::ShowStorageBuildingDetail(const Ref<BuildingModel>& model) {
    // Must be set before the refresh at the end, as the list's cells compare their model with it
    // to show which one is selected.
    mSelected = model;
    mPicture->SetHotImageId(model->Config->Icon());
    mLevel->SetText(Lang::GetString(Lang::Level, model->Level));
    mBuildingName->SetText(model->Name());
    mDescription->SetText(Lang::GetString(model->Config->Description));
    ShowRows<BuildingStorageItem>(mEffects, BuildingSpecs::GetSpec(model->Type).GetBuffLineModels(*model));
    mBuildings->RefreshDisplay();
}

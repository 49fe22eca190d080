/*
 * Draws the tab of the alliance's boat from the race's Provider. ShowBoat is the way in: it sets
 * up the sailing display, then shows the resources he can give during the preparing stage, or else
 * the boat's log. ShowValues draws the amounts on top and also runs on each tick of the sailing
 * display, so the battery can fall without the rest being rebuilt. GoCollect has to be set before
 * ShowBoat, which copies it into each row.
 */
#include "activities/alliances/boatrace/BoatRaceAllianceTab.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/alliances/boatrace/ActivityBoatRaceRank.h"
#include "activities/alliances/boatrace/BoatRaceParts.h"
#include "activities/framework/ActivitySystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace BoatRace {

namespace {

class ActivityBoatRaceAllianceInfoNode : public UIItem {
public:
    void Binding(const ActivityBoatRaceAllianceResModel& value) {
        mIcon->SetSprite(value.Icon());
        mCaption->SetText(value.Name());
        // The engine has no meaningful count: its value is a speed that arrives as finished text.
        mValue->SetText(value.Type == BoatRaceResType::ENGINE ? value.Speed : std::to_string(value.Count));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon)("Texts/mLabelKey", mCaption)("Texts/mLabelValue", mValue);
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mCaption, mValue;
};

class ActivityBoatRaceCell : public UIItem {
public:
    Callback<> ClickCallBack;

    void Binding(const ActivityBoatRaceAllianceResModel& resource) {
        // The row keeps its own copy, because the donate and help buttons read it when clicked,
        // long after this call.
        mResource = resource;
        mResourceIcon->SetSprite(resource.Icon());
        mName->SetText(resource.Name());
        mDescription->SetText(resource.Desc());
        mCountLeft->SetText(Lang::GetString(110127) + std::to_string(resource.Count));  // "Left: "
        // Donating and collecting take turns in the row: with a count of 3 he can donate, with 0
        // he is sent to collect more.
        mDonateButton->SetActive(resource.Count > 0);
        mCollectButton->SetActive(resource.Count == 0);
        // Only members from rank 4 up may call the alliance for a resource.
        mHelpButton->SetActive(Me().AllianceRank >= AllianceRankType::Rank_4);
    }

private:
    void OnBind(Binder& node) override {
        node("mSpr", mResourceIcon)("Texts/mLabelName", mName)("Texts/mLabelInfo", mDescription);
        node("Texts/mLabelNum", mCountLeft);
        node("Buttons/mBtnDonate", mDonateButton,
             [this] { GetActivity<ActivityBoatRaceActivity>()->SendUserBoatRaceDonateCmd(mResource.Type); });
        node("Buttons/mBtnGoGet", mCollectButton, [this] { ClickCallBack(); });
        node("Buttons/mBtnHelp", mHelpButton, [this] { ActivityBoatRaceActivity::CallForResource(mResource); });
    }

    ActivityBoatRaceAllianceResModel mResource;
    Ref<AdvancedImage> mResourceIcon;
    Ref<StyledText> mName, mDescription, mCountLeft;
    Ref<Node> mDonateButton, mCollectButton, mHelpButton;
};

}  // namespace

BoatRaceAllianceTab::BoatRaceAllianceTab() : mActivity(GetActivity<ActivityBoatRaceActivity>()) {}

void BoatRaceAllianceTab::OnBind(Binder& node) {
    node("Top/mSprBg", mBackground)("Top/mNodeSailing", mSailing)("Top/mBtnRank", &ActivityBoatRaceRank::Open);
    node("mStackPanelAllianceInfo", mBoatValues)("mRes", mResources)("mNodeLabel", mBoatInfoPart);
    node("mNodeLabel/Viewport/Content/mBoatInfo", mBoatInfo);
}

void BoatRaceAllianceTab::ShowBoat() {
    constexpr int32_t allianceShip = 4;
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    const bool isPreparing = race.Stage.Value() == race.Preparing;
    mBackground->SetHotImageId(SkinPicture("BoatRaceBg2"));
    ShowValues();
    // Hidden first, so that it stays hidden unless the boat is sailing with at least one full
    // second of battery. When that time is up, ShowBoat runs again, finds 0 seconds and doesn't
    // start another countdown.
    mSailing->SetActive(false);
    mSailing->OnTick = {this, &BoatRaceAllianceTab::ShowValues};
    if (race.Stage.Value() == race.Sailing && race.BatterySeconds() > 0)
        mSailing->Begin(allianceShip, TimeHelper::GetWorldTimestampInSec() + race.BatterySeconds(),
                        {this, &BoatRaceAllianceTab::ShowBoat});

    mResources->SetActive(isPreparing);
    mBoatInfoPart->SetActive(!isPreparing);
    mBoatInfo->SetText(race.AllianceInfo);
    const auto bind = [this](ActivityBoatRaceCell& row, const ActivityBoatRaceAllianceResModel& resource) {
        row.ClickCallBack = GoCollect;
        row.Binding(resource);
    };
    ShowRows<ActivityBoatRaceCell>(mResources, race.ResInfoList, bind);
}

void BoatRaceAllianceTab::ShowValues() {
    // Works on a copy, so that the computed battery level never overwrites the count in the
    // Provider, which BatteryLeft itself reads outside the sailing stage.
    std::vector<ActivityBoatRaceAllianceResModel> values = mActivity->Provider.AllianceResModels;
    for (ActivityBoatRaceAllianceResModel& value : values)
        if (value.Type == BoatRaceResType::BATTERY) value.Count = mActivity->Provider.BatteryLeft();
    ShowItems<ActivityBoatRaceAllianceInfoNode>(mBoatValues, values);
}

}  // namespace BoatRace

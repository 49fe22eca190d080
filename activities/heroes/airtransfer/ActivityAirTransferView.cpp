#include "activities/heroes/airtransfer/ActivityAirTransferView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/airtransfer/ActivityAirTransferActivity.h"
#include "activities/heroes/airtransfer/ActivityAirTransferSelectView.h"
#include "activities/heroes/airtransfer/PlaneGrowth.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/PlaneItems.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace AirTransfer {

namespace {

constexpr auto grownPlace = static_cast<size_t>(Place::Grown), otherPlace = static_cast<size_t>(Place::Other);

}  // namespace

// The plane with its level and stars, or what is missing here.
class AirTransferPlace : public UIItem {
public:
    void SetPlane(const Ref<AirplaneInfo>& plane, const char* missingKey) {
        mAddIcon->SetActive(!plane);
        mRank->SetActive(plane != nullptr);
        mName->SetText(plane ? plane->Name() : Lang::GetString(missingKey));
        if (!plane) return;
        mModel->UpdateView(plane);
        mRank->SetData(plane);
    }

private:
    void OnBind(Binder& node) override {
        node("ImageAdd", mAddIcon)("mNodePlane", mModel)("Rank", mRank)("NameLabel", mName);
    }

    Ref<Node> mAddIcon;
    Ref<AirplaneModel_0> mModel;
    Ref<AirplaneRank> mRank;
    Ref<StyledText> mName;
};

namespace {

// A plane in the preview.
class AirTransferPlaneCard : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane) {
        mModel->UpdateView(plane);
        mName->SetText(plane->Name());
    }

private:
    void OnBind(Binder& node) override { node("mNodePlane", mModel)("NameLabel", mName); }

    Ref<AirplaneModel_0> mModel;
    Ref<StyledText> mName;
};

}  // namespace

void ActivityAirTransferView::OnBind(Binder& node) {
    SwitchPage::OnBind(node);
    node("Places/Place{0}", mPlaces, 2);
}

void ActivityAirTransferView::OnInitializeComponent() {
    mEffect = "E_feijiyangchengduidiao";
    mSecondsToOutcome = 0.5;
    // "Choose both planes first.", "Each takes over {0}% of the other's growth."
    mSwitch->Texts = {.Missing = "Plane_exchange_12", .Offers = {"Plane_exchange_6", "Plane_exchange_7"}, .UsedUp = ""};
    mSwitch->MaySwitch = {this, &ActivityAirTransferView::CheckTransfer};
    SwitchPage::OnInitializeComponent();
    // The list says whether he has any planes.
    if (Systems().Airforce()->mAirSupportControl.GetMyAirplaneInfoListV2().empty())
        Systems().Airforce()->CommandControl.SendGetMyAirplaneListData({});
}

// Unlike in SwitchTerms::IsUsedUp, a total of 0 isn't "no limit" here. The grown plane is checked again, also for the
// preview: a transfer may have taken its growth since he chose it.
bool ActivityAirTransferView::CheckTransfer() const {
    if (mActivity->Terms.LeftTime > 0) return mActivity->CheckGrown(mChosen[grownPlace]);
    ToastOf("rts_personal_boss_nocount");  // "You have no tries left."
    return false;
}

void ActivityAirTransferView::ShowPlaces() {
    mPlaces[grownPlace]->SetPlane(mChosen[grownPlace], "Plane_exchange_15");  // "A fully grown plane"
    mPlaces[otherPlace]->SetPlane(mChosen[otherPlace], "Plane_exchange_16");  // "A plane to raise"
}

void ActivityAirTransferView::OnPlace(int32_t place) {
    if (Place{place} == Place::Grown && mActivity->GetAirplaneList(Place::Grown).empty())
        return ToastOf("Plane_exchange_2");  // "None of your planes can pass on its growth..."
    ActivityAirTransferSelectView::Open(Place{place},
                                        {this, [this, place](Ref<AirplaneInfo> plane) { Choose(place, plane); }});
}

void ActivityAirTransferView::OnPreview(bool isPerfect) {
    if (mActivity->CheckGrown(mChosen[grownPlace])) SwitchPage::OnPreview(isPerfect);
}

SwitchPreview::Side ActivityAirTransferView::SideOf(const Ref<AirplaneInfo>& plane, const AirplaneInfo& other,
                                                    double rate) const {
    const auto growthOf = [](const AirplaneInfo& each) {
        return PlaneGrowth{each.SyncInfo.Level.Value(), each.SyncInfo.Star.Value()};
    };
    const PlaneGrowth now = growthOf(*plane), after = growthOf(other).TakenOver(rate);
    const auto showCard = [plane](UIContainer& view, Ptr<Node> node) {
        view.AddSubitemToNode<AirTransferPlaneCard>(node)->SetData(plane);
    };
    return {showCard,
            {{Lang::GetString("hero_switch_level"), now.Level, after.Level},
             {Lang::GetString("hero_switch_stars"), now.Star, after.Star}}};
}

void ActivityAirTransferView::OnSwitch(bool isPerfect) {
    mActivity->SendUserAirTransferCommand(isPerfect, *mChosen[grownPlace], *mChosen[otherPlace]);
}

}  // namespace AirTransfer

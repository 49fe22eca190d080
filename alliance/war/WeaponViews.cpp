// A super weapon: what it does, and how it is charged (territory/TerritoryViews.h).

#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "app/specs/SmallSpecs.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/WorldMapTerritoryController.h"

namespace {
namespace Weapons {

AllianceScienceDataProvider& Science() { return Alliances::System().ScienceDataProvider; }

// The pop-up closes with the weapon's end, also if that was before he opened it.
void CountDownIn(UIAlertBody& popup, CountdownLabel& label, const AllianceWeaponTileModel& weapon) {
    // Expects an end time in seconds of world time. CloseAlert serves both cases: at once if the
    // end has come, otherwise as the callback of the countdown.
    label.Pattern = Lang::GetString("alliance_weapon_life_label");
    // An end equal to the present second counts as over. With an end at 5000 the pop-up closes at
    // 5000, while at 4990 it counts down 10 seconds.
    if (weapon.EndTime <= TimeHelper::GetWorldTimestampInSec()) return popup.CloseAlert();
    // The format has to be in place before Until starts the countdown.
    label.Write = &TimeSpec::SecondsToTimeString;
    label.Until(weapon.EndTime, {&popup, &UIAlertBody::CloseAlert});
}

// Only a frame: the same info view is put into another pop-up by AddTo, and here it stands alone
// as the content of an alert.
class AllianceWeaponInfoAlert : public UIAlertBody {
public:
    Ref<AllianceWeaponInfoView> Info;

private:
    void OnBind(Binder& node) override { node("Info", Info); }
};

}  // namespace Weapons
}  // namespace

// ---- what one does ----

void AllianceWeaponInfoView::AddTo(UIAlertBody& popup, Ptr<Node> holder, const Ref<AllianceWeaponTileModel>& weapon) {
    // The weapon on the map is matched to its kind by item id, and the kind has the picture, name
    // and texts. If the id is unknown, the pop-up stays without this part.
    const Ref<AllianceScienceModel> kind = Weapons::Science().GetAllianceScienceModelByID(weapon->ItemId);
    if (!kind) return;
    const auto view = popup.AddSubitemToNode<AllianceWeaponInfoView>(holder);
    // ShowView first writes the general values of the kind. The lines after it replace range,
    // description and time with those of this very weapon, so they must come later or they would
    // be overwritten.
    view->ShowView(*kind);
    view->ShowRange(weapon->Range);  // the range it had when it was built
    view->mDescription->SetText(Lang::GetString(kind->Config->Description, weapon->Para2));
    // Last, because it may close the pop-up at once.
    Weapons::CountDownIn(popup, *view->mTime, *weapon);
}

void AllianceWeaponInfoView::Open(const Ref<AllianceScienceModel>& weapon) {
    const auto alert = OpenAlert<Weapons::AllianceWeaponInfoAlert>();
    alert->Info->ShowView(*weapon);
    // Range and lifetime both lie within this part, so picture, name and description are what
    // remains. OpenKind leaves it visible.
    alert->Info->mEffectPart->SetActive(false);
}

void AllianceWeaponInfoView::OpenKind(const Ref<AllianceScienceModel>& weapon) {
    // Over the buttons of a weapon that is being placed, too.
    OpenAlert<Weapons::AllianceWeaponInfoAlert>({.Layer = ViewLayer::Cover})->Info->ShowView(*weapon);
}

void AllianceWeaponInfoView::OnBind(Binder& node) {
    node("Top/mWeaponSpr", mPicture)("Top/Texts/mInfoTitleLabel", mName);
    node("Top/Texts/mInfoDescriptionLabel", mDescription);
    node("mEffectNode", mEffectPart)("mEffectNode/mRangeLable", mRange)("mEffectNode/mInfoTimeLabel", mTime);
}

// Everything here comes from the kind, so it also suits a weapon that doesn't stand anywhere yet.
void AllianceWeaponInfoView::ShowView(const AllianceScienceModel& weapon) {
    mPicture->SetHotImageId(std::string(weapon.Config->Icon));
    mName->SetText(Lang::GetString(weapon.Config->Name));
    mDescription->SetText(weapon.GetDescription());
    ShowRange(weapon.Radius);
    // Without a standing weapon there is no end to count to, so the full lifetime is shown as
    // fixed text. AddTo turns the same label into a countdown afterwards.
    mTime->Pattern = Lang::GetString("alliance_weapon_life_label");
    mTime->SetText(Format(mTime->Pattern, Alliances::DurationText(weapon.LifeCycle)));
}

void AllianceWeaponInfoView::ShowRange(int32_t radius) {
    // The radius counts tiles on either side of the middle one: 3 gives 2 * 3 + 1 = 7, shown as
    // 7x7, and 0 gives 1x1.
    const int32_t side = 2 * radius + 1;
    mRange->SetText(Lang::GetString("alliance_weapon_range_label", Format("{0}x{1}", side, side)));
}

// ---- charging one ----

void AllianceWeaponChargeView::Open(const Ref<AllianceWeaponTileModel>& weapon) {
    const Ref<AllianceScienceModel> kind = Weapons::Science().GetAllianceScienceModelByID(weapon->ItemId);
    // Without its kind neither lifetime nor costs are known, so no alert is opened at all.
    if (!kind) return;
    const auto view = OpenAlert<AllianceWeaponChargeView>();
    // Must be set before ShowView, which counts down to this weapon's end.
    view->mWeapon = weapon;
    view->ShowView(*kind);
}

void AllianceWeaponChargeView::OnBind(Binder& node) {
    node("mDescLabel", mRule)("mLifeCycleLabel", mLifeCycle)("mLeftTimeLabel", mTimeLeft);
    node("confirmBtn", mConfirmButton, &AllianceWeaponChargeView::OnClickConfirmBtn);
}

void AllianceWeaponChargeView::ShowView(const AllianceScienceModel& kind) {
    mRule->SetText(Lang::GetString("alliance_wepaon_charge_desc", Weapons::Science().AllianceWeaponChargeLimit));
    mLifeCycle->SetText(Lang::GetString("alliance_wepaon_charge_value", Alliances::DurationText(kind.LifeCycle)));
    // The button has two places for costs, supply in the first and parts in the second. They are
    // independent, so a weapon may show both, one or none. A cost of 0 takes away the icon of its
    // place.
    if (kind.DeploySupply > 0) {
        mConfirmButton->SetSpriteName("alliance_supply_icon");
        mConfirmButton->SetNumberText(Format("{0:N0}", kind.DeploySupply));
    } else {
        mConfirmButton->SetIconSprite(nullptr);
    }
    if (kind.DeployParts > 0) {
        mConfirmButton->SetSpriteName2("alliance_tech_icon");
        mConfirmButton->SetNumberText2(Format("{0:N0}", kind.DeployParts));
    } else {
        mConfirmButton->SetIconSprite2(nullptr);
    }
    // At the end, since a weapon whose time is over closes the alert here.
    Weapons::CountDownIn(*this, *mTimeLeft, *mWeapon);
}

// The command gets the weapon on the map, not its kind, as it is this one that is charged. The
// alert closes without waiting for a reply.
void AllianceWeaponChargeView::OnClickConfirmBtn() {
    WorldMapTerritoryController::SendChargeCommand(*mWeapon);
    CloseAlert();
}

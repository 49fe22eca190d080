/*
 * Shows one cell for each guarded zone, with the plane stationed there, its power and the skills
 * that work in that zone. The table guardZones holds everything in which the zones differ, so the
 * cell has no code for a particular one. Each cell redraws itself when the planes change or
 * another plane is chosen to be shown. Taps only send commands or open other views; the cell then
 * changes through its subscriptions.
 */
#include "airforce/views/AirplaneGuardView.h"

#include "airforce/views/AirplaneChangeView.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/localization/LocalizationService.h"

namespace {

// The order of the rows is the order of the cells. State finds the plane, ChangeType chooses the
// candidates in the alert, and HasEffect filters the skills.
constexpr struct GuardZone {
    int32_t NameId;
    EnumAirplaneState State;
    EnumAirplaneChangeViewType ChangeType;
    EnumShowAttrType ShowAttrType;
    bool (*HasEffect)(GameEffect);
} guardZones[] = {
    {164335, EnumAirplaneState::enGuardEconomicZone, EnumAirplaneChangeViewType::Guard_Economic,  // "Economic zone"
     EnumShowAttrType::GuardWorkEffect, AfEffectProvider::isEffectWorkInEconomic},
    {164336, EnumAirplaneState::enGuardBattleZone, EnumAirplaneChangeViewType::Guard_Defense,  // "Defence zone"
     EnumShowAttrType::TroopWorkEffect, AfEffectProvider::isEffectWorkInDefense},  // also shows effects on troops
};

class AirplaneGuardCell : public UIItem {
public:
    void SetData(const GuardZone& zone) {
        // Set before the subscriptions, since UpdateUI reads it. The pointer stays valid because
        // guardZones lives as long as the program.
        mZone = &zone;
        mName->SetText(Lang::GetString(zone.NameId));
        if (LocalizationService::Instance().IsFrench())  // its words are longer
            for (const auto& label : {mName, mPower}) label->SetFontSize(16);
        // mPlane is read at the tap, so the alert gets the plane that is there by then, or null
        // for an empty zone. No callbacks are passed, so the alert stations the plane itself.
        mPlaneCard->SetClickAction({this, [this] { AirplaneChangeView::Open(mZone->ChangeType, mPlane); }});
        // Only these two subscriptions call UpdateUI. The first follows the planes, the second the
        // tick.
        Planes().RefreshDict.Subscribe({this, &AirplaneGuardCell::UpdateUI}).AddTo(Disposables());
        Planes().ShowPlaneId.Subscribe({this, &AirplaneGuardCell::UpdateUI}).AddTo(Disposables());
    }

private:
    static AirplaneControl& Planes() { return PlaneViews::Air().AirplaneCtl(); }
    // An empty zone is never ticked.
    bool IsShownPlane() const { return mPlane && Planes().ShowPlaneId.Value() == mPlane->Config.ID; }

    void OnBind(Binder& node) override {
        node("Title/Names/mLblName", mName)("Title/Names/mLblPower", mPower);
        node("Plane/NodeAirplanePic", mPlaneCard);
        node("Plane/mStackSkills", mSkills)("Plane/mLblSkills", mNoSkills);
        node("Title/mNodeCheckBox/Box/mSprCheck", mTick)("Title/mNodeCheckBox", [this] {
            if (!mPlane) return PlaneViews::Refuse(164321);  // "No plane is stationed here."
            // The tap doesn't set the tick; that follows when ShowPlaneId changes. For a plane
            // that is already shown, nothing is sent.
            if (!IsShownPlane()) PlaneViews::Air().CommandControl.SendAirplaneShowCommand(mPlane->Config.IDStr);
        });
        node("Title/mBtnInfo", [this] {
            if (!mPlane) return PlaneViews::Tell(164321);  // "No plane is stationed here."
            PlaneViews::Air().UIController.OpenAirplaneAttributesView(mPlane, mZone->ShowAttrType);
        });
    }

    // Looks the plane up again by its state each time, so mPlane becomes null when the zone is
    // emptied, and the card then invites him to fill it.
    void UpdateUI() {
        mPlane = Planes().GetAirplaneInState(mZone->State);
        mPlaneCard->SetData(mPlane, AirplaneChangeCell::EnumDescType::Name, /*statusEnable=*/true,
                            /*changeEnable=*/true);
        mTick->SetActive(IsShownPlane());
        const int32_t power = mPlane ? mPlane->SyncInfo.AirplanePower.Value() : 0;
        mPower->SetText(power > 0 ? Lang::GetString(Lang::PowerOf, power) : "");
        ShowSkills();
    }

    // Those that work in this zone, if he has them or can research them.
    void ShowSkills() {
        const std::vector<int32_t> ids = mPlane ? mPlane->Config.ConfigLine->GetAllSkills() : std::vector<int32_t>();
        RefList<AfScienceModel> skills;
        for (int32_t id : ids) {
            const auto skill = PlaneViews::AirResearch().GetAfScienceModelById(id);
            // A skill at level 0 counts only if it can be researched now, and an id without a
            // model is passed over.
            if (skill && (skill->Level > 0 || skill->CanResearch()) && mZone->HasEffect(skill->Effect))
                skills.push_back(skill);
        }
        ShowItems<AirplaneSkillCell>(mSkills, skills);
        mSkills->SetActive(!skills.empty());
        mNoSkills->SetActive(skills.empty());
        // Asks about ids, not skills: a plane whose skills are all filtered out gets a different
        // text from one that has none at all.
        mNoSkills->SetText(WhyNoSkills(!ids.empty()));
    }

    std::string WhyNoSkills(bool hasSkills) const {
        if (!mPlane) return Lang::GetString(164321);                          // "No plane is stationed here."
        return Lang::GetString(hasSkills ? "164542" : "airplane_no_skills");  // "None of its skills works here. ..."
    }

    const GuardZone* mZone = nullptr;
    Ref<AirplaneInfo> mPlane;
    Ref<AirplaneChangeCell> mPlaneCard;
    Ref<StyledText> mName, mPower, mNoSkills;
    Ref<Node> mSkills, mTick;
};

}  // namespace

void AirplaneGuardView::OnBind(Binder& node) { node("mLayerContent", mZones); }

void AirplaneGuardView::OnInitializeComponent() {
    for (const GuardZone& zone : guardZones) AddSubitemToNode<AirplaneGuardCell>(mZones)->SetData(zone);
}

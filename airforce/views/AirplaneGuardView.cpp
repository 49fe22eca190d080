#include "airforce/views/AirplaneGuardView.h"

#include "airforce/views/AirplaneChangeView.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/localization/LocalizationService.h"

namespace {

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
        mZone = &zone;
        mLblName->SetText(Lang::GetString(zone.NameId));
        if (LocalizationService::Instance().IsFrench())  // its words are longer
            for (const auto& label : {mLblName, mLblPower}) label->SetFontSize(16);
        mAirplaneCell->SetClickAction({this, [this] { AirplaneChangeView::Open(mZone->ChangeType, mAirplaneInfo); }});
        Planes().RefreshDict.Subscribe({this, &AirplaneGuardCell::UpdateUI}).AddTo(Disposables());
        Planes().ShowPlaneId.Subscribe({this, &AirplaneGuardCell::UpdateUI}).AddTo(Disposables());
    }

private:
    static AirplaneControl& Planes() { return PlaneViews::Air().AirplaneCtl(); }
    bool IsShownPlane() const { return mAirplaneInfo && Planes().ShowPlaneId.Value() == mAirplaneInfo->Config.ID; }

    void OnBind(Binder& node) override {
        node("Title/Names/mLblName", mLblName)("Title/Names/mLblPower", mLblPower);
        node("Plane/NodeAirplanePic", mAirplaneCell);
        node("Plane/mStackSkills", mStackSkills)("Plane/mLblSkills", mLblSkills);
        node("Title/mNodeCheckBox/Box/mSprCheck", mSprCheck)("Title/mNodeCheckBox", [this] {
            if (!mAirplaneInfo) return PlaneViews::Refuse(164321);  // "No plane is stationed here."
            if (!IsShownPlane()) PlaneViews::Air().CommandControl.SendAirplaneShowCommand(mAirplaneInfo->Config.IDStr);
        });
        node("Title/mBtnInfo", [this] {
            if (!mAirplaneInfo) return PlaneViews::Tell(164321);  // "No plane is stationed here."
            PlaneViews::Air().UIController.OpenAirplaneAttributesView(mAirplaneInfo, mZone->ShowAttrType);
        });
    }

    void UpdateUI() {
        mAirplaneInfo = Planes().GetAirplaneInState(mZone->State);
        mAirplaneCell->SetData(mAirplaneInfo, AirplaneChangeCell::EnumDescType::Name, /*statusEnable=*/true,
                               /*changeEnable=*/true);
        mSprCheck->SetActive(IsShownPlane());
        const int32_t power = mAirplaneInfo ? mAirplaneInfo->SyncInfo.AirplanePower.Value() : 0;
        mLblPower->SetText(power > 0 ? Lang::GetString(Lang::PowerOf, power) : "");

        const std::vector<int32_t> ids =
            mAirplaneInfo ? mAirplaneInfo->Config.ConfigLine->GetAllSkills() : std::vector<int32_t>();
        RefList<AfScienceModel> skills;
        for (int32_t id : ids)
            if (const auto skill = PlaneViews::AirResearch().GetAfScienceModelById(id))
                if ((skill->Level > 0 || skill->CanResearch()) && mZone->HasEffect(skill->Effect))
                    skills.push_back(skill);
        ShowItems<AirplaneSkillCell>(mStackSkills, skills);
        mStackSkills->SetActive(!skills.empty());
        mLblSkills->SetActive(skills.empty());
        mLblSkills->SetText(WhyNoSkills(!ids.empty()));
    }

    std::string WhyNoSkills(bool hasSkills) const {
        if (!mAirplaneInfo) return Lang::GetString(164321);                   // "No plane is stationed here."
        return Lang::GetString(hasSkills ? "164542" : "airplane_no_skills");  // "None of its skills works here yet."
    }

    const GuardZone* mZone = nullptr;
    Ref<AirplaneInfo> mAirplaneInfo;
    Ref<AirplaneChangeCell> mAirplaneCell;
    Ref<StyledText> mLblName, mLblPower, mLblSkills;
    Ref<Node> mStackSkills, mSprCheck;
};

}  // namespace

void AirplaneGuardView::OnBind(Binder& node) { node("mLayerContent", mLayerContent); }

void AirplaneGuardView::OnInitializeComponent() {
    for (const GuardZone& zone : guardZones) AddSubitemToNode<AirplaneGuardCell>(mLayerContent)->SetData(zone);
}

// The super weapons that the alliance has learnt to build, from which he places one on the map, and the icon that leads
// there from home.

#include "alliance/war/UIMainAllianceWeaponIconItem.h"
#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "config/general/AllianceTables.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/territory/PlaceControllers.h"

namespace {

AllianceScienceDataProvider& LearntWeapons() { return Alliances::System().ScienceDataProvider; }
// It must be learnt and below its own limit. At level 2 with 1 of 2 standing another can be
// placed, with 2 of 2 none can, and at level 0 none can whatever the numbers are.
bool CanBePlaced(const AllianceScienceModel& weapon) { return weapon.Level > 0 && weapon.SwNowNum < weapon.SwMaxNum; }

// Hands the weapon's size, costs and effect to the map's controller, which shows the placeholder.
// Nothing is sent to the server from here.
void PlaceWeapon(const AllianceScienceModel& weapon) {
    Systems().WorldMap()->PlaceAllianceWeaponController().ShowPlaceHolder(
        {weapon.ItemId, weapon.EffectType, weapon.Range, weapon.DeploySupply, weapon.DeployParts});
}

class AllianceWeaponPlaceCell : public UIItem {
public:
    Callback<> OnSelect;

    // A weapon that can't be placed is greyed but stays in the list, with its count, and its row
    // still answers a tap with a toast.
    void ShowWeapon(const Ref<AllianceScienceModel>& weapon, bool isSelected) {
        mWeapon = weapon;
        mPicture->SetHotImageId(std::string(weapon->Config->Icon));
        ImageExtension::SetGrayForUI(mPicture->GetNode(), !CanBePlaced(*weapon));
        mName->SetText(Lang::GetString(weapon->Config->Name));
        mCount->SetText(Format("{0}/{1}", weapon->SwNowNum, weapon->SwMaxNum));
        mSelected->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] {
            // Checked at the tap against the weapon that the row shows now. A refused tap ends
            // here, so the list's selection doesn't change.
            if (!CanBePlaced(*mWeapon)) return ToastOf("alliance_weapon_place_error_unlock");
            OnSelect();
        });
        node("mSelectSprite", mSelected)("mWeaponSpr", mPicture)("Texts/Name", mName)("Texts/mWeaponLabel", mCount);
        // The info button works for each weapon, also for one that can't be placed yet.
        node("mWeaponInfoBtn", [this] { AllianceWeaponInfoView::OpenKind(mWeapon); });
    }

    Ref<AllianceScienceModel> mWeapon;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName, mCount;
    Ref<Node> mSelected;
};

class AllianceWeaponPlaceListView : public UIAlertBody {
    void OnBind(Binder& node) override { node("mListTitleLabel", mTitle)("m_listContainer", mWeapons); }

    void OnInitializeComponent() override {
        ShowWeapons();
        // On the map it stays open once he has chosen one, until he taps beside it. What allies place meanwhile counts.
        MessageBroker::Receive<MsgAllianceUpdate>({this, &AllianceWeaponPlaceListView::ShowWeapons})
            .AddTo(Disposables());
    }

    // Runs at opening, on each alliance update and after each choice, and builds title and rows
    // anew from the data provider. It must therefore not rely on anything kept in the rows.
    void ShowWeapons() {
        // The title tells how many may still be placed, over all kinds: with a maximum of 5 and 2
        // standing it says 3.
        mTitle->SetText(Lang::GetString("alliance_wepaon_charge_deploy_all",
                                        LearntWeapons().AllSuperWeaponMaxNum - LearntWeapons().AllSuperWeaponNowNum));
        const auto bind = [this](AllianceWeaponPlaceCell& row, const Ref<AllianceScienceModel>& weapon) {
            // Set at each binding, because a row can come to show another weapon and its tap must
            // then choose that one.
            row.OnSelect = {this, [this, weapon] { Select(*weapon); }};
            // The selection is remembered by item id, not by row, so it survives when the list is
            // filled again after an update.
            row.ShowWeapon(weapon, mSelectedId == weapon->ItemId);
        };
        ShowRows<AllianceWeaponPlaceCell>(mWeapons, LearntWeapons().GetAllianceWeapons(), bind);
    }

    void Select(const AllianceScienceModel& weapon) {
        // This comes before ShowWeapons, because the rows compare their weapon with it to decide
        // which one is marked.
        mSelectedId = weapon.ItemId;
        ShowWeapons();
        PlaceWeapon(weapon);
    }

    int32_t mSelectedId = 0;  // 0: none yet
    Ref<StyledText> mTitle;
    Ref<TableView> mWeapons;
};

}  // namespace

void AllianceSystem::ShowAllianceWeaponPlaceView() {
    // Opening the alert already fills the list through OnInitializeComponent, so only the
    // background is left to set.
    OpenAlert<AllianceWeaponPlaceListView>()->Alert()->SetBgIsBlack(false);  // he looks at the map meanwhile
}

// ---- the way to them from home ----

bool UIMainAllianceWeaponIconItem::VisibleCondition() const {
    // All three must hold: the feature is switched on, he is in an alliance, and he has the right
    // to research super weapons. The list itself doesn't ask for that right again, so this button
    // is where it is checked.
    const Ptr<PlayerSystem> player = Systems().Player();
    return player->DataConfig.AlScienceCfg.Switch && Me().IsInAlliance() &&
           Alliances::May(EnumAllianceAuthority::ResearchSuperWeapon);
}

void UIMainAllianceWeaponIconItem::OnBind(Binder& node) {
    node("Icon", [] {
        // VisibleCondition says nothing about the server he is on, so that is asked at the press.
        if (!IsRefusedOnOtherServers()) Alliances::System().ShowAllianceWeaponPlaceView();
    });
}

void UIMainAllianceWeaponIconItem::OnInitializeComponent() {
    // Nothing announces a change of his rights, so they are looked up every second.
    Timer::Every(1, {this, &UIMainAllianceWeaponIconItem::UpdateVisibility}).AddTo(Disposables());
}

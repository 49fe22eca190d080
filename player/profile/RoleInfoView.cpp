/*
 * Shows a player's page: the panel at the top and below it a list of titles, figures and heroes.
 * SetData decides whose page it is; his own is drawn at once from the local model, another's when
 * the server has replied. Both ways meet in OnPlayer, which keeps the data, puts in the panel and
 * has UpdateTableView build the list. Later news, such as a change of power or the strongest
 * heroes, only builds the list again from the fields kept here.
 */
#include "player/profile/RoleInfoView.h"

#include "alliance/core/AllianceModel.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profile/LordDetailConfigProvider.h"
#include "player/profile/PlayerInfoPanel.h"
#include "settings/SettingView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"

namespace {

constexpr size_t heroesInARow = 4;

// The sections appear in this order. A hero belongs to the one whose guardPost equals his
// StationId.
constexpr struct {
    const char* title;
    EnumHeroGuradArea guardPost;
} departments[] = {{"big_tile_title_9901", EnumHeroGuradArea::AREA_ECONOMICS},    // "Logistics"
                   {"big_tile_title_9904", EnumHeroGuradArea::AREA_ATTACK},       // "Military"
                   {"big_tile_title_9905", EnumHeroGuradArea::AREA_DEFENSE},      // "Defence"
                   {"big_tile_title_9902", EnumHeroGuradArea::AREA_TECHNOLOGY}};  // "Technology"

class RoleCellText : public UIItem {
public:
    void Binding(const std::string& text) { mName->SetText(text); }

private:
    void OnBind(Binder& node) override { node("m_nameTxt", mName); }

    Ref<StyledText> mName;
};

// Adds nothing to the cell but a type of its own, by which RowList::Add tells one kind of row from
// another.
struct RoleCellBigTitle : RoleCellText {};

struct RoleCellSmallTitle : RoleCellText {};

class RoleCellData : public UIItem {
public:
    void Binding(const RoleCellModel& line) {
        mName->SetText(line.Label);
        mValue->SetText(line.Value);
    }

private:
    void OnBind(Binder& node) override { node("m_nameTxt", mName)("m_valueTxt", mValue); }

    Ref<StyledText> mName, mValue;
};

struct RoleCellHeroCardList : UIItem {
    void Binding(const SearchDataProvider::Heroes& heroes) { ShowHeroCards(*this, Root(), heroes); }
};

void AddLines(RowList& rows, const std::vector<RoleCellModel>& lines) {
    for (const RoleCellModel& line : lines) {
        // Whatever isn't a big title becomes a line with a label and a value.
        if (line.Type == RoleCellModel::Kind::BigTitle)
            rows.Add<RoleCellBigTitle>(line.Label);
        else
            rows.Add<RoleCellData>(line);
    }
}

// Takes up to four heroes from first on. With 6 heroes and first = 4, the end is min(8, 6) = 6, so
// the last two come back. The value of first mustn't be greater than the number of heroes.
SearchDataProvider::Heroes RowOfHeroes(const SearchDataProvider::Heroes& heroes, size_t first = 0) {
    return {heroes.begin() + first, heroes.begin() + std::min(first + heroesInARow, heroes.size())};
}

void AddHeroSection(RowList& rows, const char* title, const SearchDataProvider::Heroes& heroes) {
    rows.Add<RoleCellSmallTitle>(Lang::GetString(title));
    // With no heroes the loop below adds nothing, so this line keeps the title from standing
    // alone.
    if (heroes.empty()) rows.Add<RoleCellText>(Lang::GetString("no_guard_hero_text"));
    for (size_t first = 0; first < heroes.size(); first += heroesInARow)
        rows.Add<RoleCellHeroCardList>(RowOfHeroes(heroes, first));
}

}  // namespace

std::string PlayerPageTitle(const std::string& title) { return title.empty() ? Lang::GetString(105000) : title; }

// Shows the first four heroes at the most. A longer list has to be cut into rows by the caller, as
// AddHeroSection does.
void ShowHeroCards(UIContainer& view, Ptr<Node> row, SearchDataProvider::Heroes heroes) {
    view.ShowItems<ItemPresenter>(row, RowOfHeroes(heroes));
}

void RoleInfoView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_SETTING_NORMALBG_MUTEX); }
void RoleInfoView::OnCLickedSettingItem() { SettingView::Open(); }

void RoleInfoView::OnBind(Binder& node) {
    node("PlayerInfoNode", mPlayerPanel)("TableView", mRows)("mBtnLordTalent/mRedPoint", mTalentsDot);
    node("mBtnLordTalent", mTalentsButton, [this] {
        // Remembered for OnResume, which asks for the details again only after a visit to the
        // talents.
        mIsAtTalents = true;
        Systems().Player()->ShowLordTalentMainView();
    });
}

void RoleInfoView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Done at each return, since the red dot may have changed while another view was on top.
    ShowTalentsButton();
    // Talents that he has learned meanwhile change his bonuses, but not always his power.
    if (!mIsAtTalents) return;
    mIsAtTalents = false;
    Systems().Player()->LordDetaiDataProvider.GetLordDetailData({this, &RoleInfoView::UpdateTableView});
}

void RoleInfoView::SetTitle(const std::string& title) {
    ActionProvider->SetTitle(PlayerPageTitle(title), TextStyleEnum::Grande_Title_Large_);
}

void RoleInfoView::SetData(const std::string& title, const std::string& playerUid) {
    PlayerSystem& system = *Systems().Player();
    SetTitle(title);
    // An empty uid means the player himself, and so does his own uid.
    mIsMySelf = playerUid.empty() || playerUid == system.PlayerInfo.Uid;
    ShowTalentsButton();
    if (!mIsMySelf)
        return system.SearchDataProvider.RequestPlayerInfo(playerUid,
                                                           SearchDataProvider::OnPlayer(this, &RoleInfoView::OnPlayer));

    // The strongest heroes aren't known yet, so the page starts without them. Their reply fills
    // mStrongestHeroes and builds the list again.
    OnPlayer(&system.PlayerInfo, OwnHeroes().GetAllHero(), {});
    const auto onHeroes = [this](const Heroes& strongest) {
        mStrongestHeroes = strongest;
        UpdateTableView();
    };
    system.SearchDataProvider.RequestSelfStrongsetHeroInfo({this, onHeroes});
    // Keeps the list in step with the power while the page is open. The subscription goes into
    // Disposables, so it ends with the view.
    system.PlayerInfo.PowerModel.TotalPower.ObserveChange()
        .Subscribe({this, &RoleInfoView::UpdateTableView})
        .AddTo(Disposables());
    system.LordDetaiDataProvider.GetLordDetailData({this, &RoleInfoView::UpdateTableView});
}

void RoleInfoView::SetData(const std::string& title, int64_t locationId) {
    SetTitle(title);
    Systems().Player()->SearchDataProvider.RequestPlayerInfoByLocationId(locationId, {this, &RoleInfoView::OnPlayer});
}

void RoleInfoView::OnPlayer(const Ref<PlayerModel>& player, const Heroes& heroes, const Heroes& strongest) {
    // Has to be set before UpdateTableView, which reads the model on the page of another.
    mPlayerModel = player;
    // The name was typed by a player and may contain tags. AsTyped has them shown as plain text in
    // the title.
    if (player->Uid != Me().Uid) SetTitle(AsTyped(player->Name.Value()));
    mHeroes = heroes;
    mStrongestHeroes = strongest;
    PlayerInfoPanel::AddTo(*this, mPlayerPanel)->SetData(player, /*valueClickEnable=*/false, /*skinId=*/0);
    UpdateTableView();
}

// The dot on his portrait leads here.
void RoleInfoView::ShowTalentsButton() {
    // The button needs both: his own page, and a talent tree for the expedition.
    mTalentsButton->SetActive(mIsMySelf && LordTalents().GetTalentTree(EnumLordTalentType::LordTalent_Expedition));
    mTalentsDot->SetHasDigital(LordTalents().CanShowLordTalentRedTip());
}

// Builds all rows anew from the current fields, so it may be called in any order by the replies
// and observers, once OnPlayer has set the model. For himself it lists the power, the heroes and
// five areas; for another, the heroes and the battle status.
void RoleInfoView::UpdateTableView() {
    using Area = EnumLordDetailsAreaType;
    PlayerSystem& system = *Systems().Player();
    LordDetailConfigProvider& details = system.LordDetaiDataProvider;
    RowList rows;
    if (mIsMySelf) AddLines(rows, details.GetLordAttrListByAreaType(Area::Power));
    // The switch takes out the whole part about heroes, the guards of the departments included.
    if (!system.DataConfig.Switch.ItemSwitch.TowerDefence_HideHeroSwitch) AddHeroRows(rows);
    if (mIsMySelf)
        for (Area area : {Area::BattleStatus, Area::Fight, Area::Resources, Area::Development, Area::Defense})
            AddLines(rows, details.GetLordAttrListByAreaType(area));
    else
        AddLines(rows, details.GetLordAttrListBattleStatus(*mPlayerModel));
    ShowRows(mRows, rows);
}

// Only allies see which heroes guard the departments.
void RoleInfoView::AddHeroRows(RowList& rows) const {
    rows.Add<RoleCellBigTitle>(Lang::GetString(Lang::Heroes));
    AddHeroSection(rows, "the_strongest_hero_text", RowOfHeroes(mStrongestHeroes));
    if (!IsMyAlliance()) return;
    for (const auto& department : departments) {
        // A fresh copy for each department, because the next line removes all heroes of other
        // posts from it.
        Heroes guards = mHeroes;
        std::erase_if(guards, [&](const Ref<HeroCardInfo>& hero) { return hero->StationId != department.guardPost; });
        AddHeroSection(rows, department.title, guards);
    }
}

bool RoleInfoView::IsMyAlliance() const {
    // On his own page this is true even without an alliance. For another, the alliance is read
    // only after IsInAlliance has confirmed that there is one.
    return mIsMySelf || (mPlayerModel->IsInAlliance() && mPlayerModel->Alliance->UId == Me().AllianceId.Value());
}

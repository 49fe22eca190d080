/*
 * Fills the page of one approaching march, with its owner, place and progress bar on top and the
 * revealed details in sections below. Open creates the view and hands it a prepared record;
 * ShowDetailInfo keeps the march from that record and then builds the page from it. Troops,
 * research and heroes are checked against the tower's flags before their headings are made, while
 * the air force sections depend on which lists the record holds. The sections are built once.
 * After that the progress bar changes each second if the time is revealed, until the march arrives
 * or is recalled and the page is left.
 */
#include "worldmap/march_views/watchtower/EnemyInfoDetailView.h"

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/research/ScienceModel.h"
#include "config/general/ResearchTables.h"
#include "engine/time/Timer.h"
#include "heroes/views/HeroCardSmall.h"
#include "player/switches/SwitchModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/march_views/watchtower/ArrivalTexts.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/TargetHeadUtils.h"

namespace {

using Tower = BuildOperationWatchtowerHandler;

// The numbers of what a tower can reveal (BuildOperationWatchtowerHandler::ShowFlag). One of them is enough.
// Those from 4 to 11 are steps of the troops' details.
constexpr std::initializer_list<int32_t> troopFlags = {4, 5, 7, 8, 9, 11}, scienceFlags = {9}, timeFlags = {3, 6, 10};

// The handler is asked anew at each call, and an empty list gives false. With timeFlags, a tower
// that contains only 6 is enough for true.
bool RevealsAny(std::initializer_list<int32_t> flags) {
    return std::ranges::any_of(
        flags, [](int32_t flag) { return Systems().BuildOperation()->WatchtowerHandler.IsContains(flag); });
}

EnumMarchMethodType MethodOfEnemy(const EnemyModel& enemy) { return static_cast<EnumMarchMethodType>(enemy.Type); }
bool IsWave(const EnemyModel& enemy) { return MethodOfEnemy(enemy) == EnumMarchMethodType::MethodTurkeyComing; }

class EnemyInfoDetailTextItem : public UIItem {
public:
    void SetItem(const std::string& name, const std::string& value, bool isOdd) {
        mName->SetText(name);
        mValue->SetText(value);
        // Both stripes are set on each call, so exactly one of them shows, whatever the item
        // showed before.
        mOddStripe->SetActive(isOdd);
        mEvenStripe->SetActive(!isOdd);
    }

private:
    void OnBind(Binder& node) override { node("Odd", mOddStripe)("Even", mEvenStripe)("name", mName)("value", mValue); }

    Ref<Node> mOddStripe, mEvenStripe;
    Ref<StyledText> mName, mValue;
};

class EnemyInfoDetailScienceItem : public UIItem {
public:
    // Config is read without a check, so the caller must pass a model that has one. AddScienceInfo
    // leaves out the others.
    void SetItem(const ScienceModel& science) {
        mName->SetText(science.GetName());
        mIcon->SetHotImageId(std::string(science.Config->Icon));
    }

private:
    void OnBind(Binder& node) override { node("science_icon", mIcon)("science_name", mName); }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
};

class EnemyInfoDetailArmyItem : public UIItem {
public:
    // Takes an EnemyModel as well as an EnemyTeam, because it uses only fields that both have:
    // Name, Level, TotalTroops and Soldiers. A rename in one of the two types must be made in the
    // other too.
    void SetArmyItem(const auto& troop, bool withItsLord) {  // the march, or one of its teams
        // Name, level and troop number are children of this node, so hiding it leaves just the
        // soldiers. For a march without teams the heading already gives the same number.
        mPlayerPart->SetActive(withItsLord);
        mName->SetText(AsTyped(troop.Name));
        mLevel->SetText(Lang::GetString(Lang::Level, troop.Level));
        mTroopsText->SetText(NumberText(troop.TotalTroops, "N0"));
        TroopParts::ShowSoldiers(*this, mContentPart, troop.Soldiers);
    }

private:
    void OnBind(Binder& node) override {
        node("player_part", mPlayerPart)("content_part", mContentPart)("player_part/player_armynum", mTroopsText);
        node("player_part/name_part/player_name", mName)("player_part/name_part/player_level", mLevel);
    }

    Ref<Node> mPlayerPart, mContentPart;
    Ref<StyledText> mName, mLevel, mTroopsText;
};

}  // namespace

// A section: its heading, cards, and lines below them.
class EnemyInfoDetailGroup : public UIItem {
public:
    Ref<StyledText> Title;

    template <class Item>
    Ref<Item> Add() {
        return AddSubitemToNode<Item>(mContentPart);
    }

    Ref<ItemPresenter> AddCard(const Ref<ItemPresenterInfo>& item, const CustomPresenterStyle& style) {
        // Done with each card, because a section made of lines alone doesn't come through here.
        mCardsPart->SetActive(true);
        const Ref<ItemPresenter> card = AddSubitemToNode<ItemPresenter>(mCardsPart);
        card->SetContextScaleSize(TroopParts::HeroSize);
        card->SetContext(item, style);
        return card;
    }

    void AddLine(const std::string& name, const std::string& value) {
        // The count starts at 0, so the first line has the even stripe, the second the odd one,
        // and so on.
        Add<EnemyInfoDetailTextItem>()->SetItem(name, value, mLines++ % 2);
    }

    // The count of lines carries on from one list to the next within a section: after a list of
    // three lines the next one begins with an odd stripe.
    void AddLines(const auto& namesAndValues) {
        for (const auto& [name, value] : namesAndValues) AddLine(name, value);
    }

private:
    void OnBind(Binder& node) override {
        node("title_part/Text", Title)("cards_part", mCardsPart)("content_part", mContentPart);
    }

    Ref<Node> mCardsPart, mContentPart;
    // Counts the lines of AddLine only; armies and research items under the same node don't shift
    // the stripes.
    int32_t mLines = 0;
};

void EnemyInfoDetailView::Open(const EnemyInfoDetailData& detail) {
    UIManager::CreateActionBarView<EnemyInfoDetailView>()->ShowDetailInfo(detail);
}

void EnemyInfoDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Intelligence));
}

void EnemyInfoDetailView::OnBind(Binder& node) {
    node("mid_part/Viewport/Content", mSections);
    node("top_part/m_progress", mProgress)("top_part/m_progress/m_progress_time", mProgressTime);
    node("top_part/Who/PlayerHead", mPlayerHead)("top_part/Who/Texts/player_lv", mPlayerLevel);
    node("top_part/Who/Texts/m_nameText", mNameText)("top_part/Who/Texts/m_stateText", mStateText);
    node("top_part/Who/m_coordText", mPlaceText, [this] {
        // Made before going back to the main view, because it needs mEnemy, which belongs to this
        // page, and that step may close the page. Afterwards only the local jumper is used.
        const QuestJumper jumper = WorldMapJumper(mEnemy->LocationId);
        UIManager::BackToUIMain();
        jumper.Goto();
    });
}

void EnemyInfoDetailView::ShowDetailInfo(const EnemyInfoDetailData& data) {
    // Must come first: the subscription below and the sections all read mEnemy.
    mEnemy = data.Model;
    // A march leaves the controller's collection when it is called off, but also when it has
    // arrived. Only a march whose arrival is still ahead closes the page here; if the time is
    // revealed, UpdateProgress leaves the page after an arrival. Comparing references is enough,
    // as the controller's ProcessEnemyData changes a known march in place.
    const auto leaveIfRecalled = [this](int, const Ref<EnemyModel>& gone) {
        if (gone == mEnemy && gone->ArrivalTime > TimeHelper::GetWorldTimestampInMilliSec()) Close();
    };
    Systems()
        .WorldMap()
        ->EnemyController()
        .Enemies.ObserveRemove()
        .Subscribe({this, leaveIfRecalled})
        .AddTo(Disposables());
    // A wave has its number in place of a player's uid, so there is no player's picture to load.
    // Uid "1001", for instance, gives the sprite "turkey_2_icon".
    if (IsWave(*mEnemy))
        mPlayerHead->SetOverrideSprite(TargetHeadUtils::GetTargetHeadSpriteByName(TurkeyHeadOf(mEnemy->Uid)));
    else
        mPlayerHead->SetPlayerInfo(mEnemy->Uid, mEnemy->PicVer);
    mNameText->SetText(AsTyped(data.EnemyName));
    mStateText->SetText(data.EnemyMarchInfo);
    mStateText->SetColorOverride(WarnIf(data.IsWarning));
    mPlaceText->SetText(data.Pos);
    mPlaceText->SetActive(!data.Pos.empty());  // else a press there would reveal it
    // Level 0 leaves the label empty instead of showing a level of 0.
    mPlayerLevel->SetText(data.EnemyLevel ? Lang::GetString(Lang::Level, data.EnemyLevel) : "");

    AddArmyInfo();
    AddScienceInfo();
    // This switch and the next one hide their sections whatever the tower reveals.
    if (!TroopParts::Switches().TowerDefence_HideHeroSwitch) AddHeroInfo(data);
    if (!TroopParts::Switches().TowerDefence_HideAirforceSwitch) AddAirplaneInfo(data);
    ShowProgress();
}

// ---- its sections ----

Ref<EnemyInfoDetailGroup> EnemyInfoDetailView::AddGroup(const std::string& title) {
    const Ref<EnemyInfoDetailGroup> group = AddSubitemToNode<EnemyInfoDetailGroup>(mSections);
    group->Title->SetText(title);
    return group;
}

void EnemyInfoDetailView::AddArmyInfo() {
    using enum EnumMarchMethodType;
    // For these methods the troops show if the tower has one of the troop flags. A scout isn't
    // among them, so it gets no troops section at any level of the tower.
    constexpr EnumMarchMethodType armed[] = {MethodBattle, MethodRally, MethodUnion, MethodYuanSolider,
                                             MethodBigSmashCenter};
    const EnemyModel& enemy = *mEnemy;
    const bool isRevealed = std::ranges::count(armed, MethodOfEnemy(enemy)) && RevealsAny(troopFlags);
    // A wave shows its troops without any flag. The march's own number must be at least 1, even if
    // its teams have troops.
    if (enemy.TotalTroops < 1 || !(isRevealed || IsWave(enemy))) return;

    // The number of the march doesn't include its teams, so they are added: 1000 of its own with
    // teams of 500 and 250 give 1750 in the heading. The sum has 64 bits because each part may
    // fill 32.
    int64_t total = enemy.TotalTroops;
    for (const EnemyTeam& team : enemy.Teams) total += team.TotalTroops;
    const Ref<EnemyInfoDetailGroup> group = AddGroup(Lang::GetString("102100", total));  // "Troops: {0:N0}"
    // The march's own name is repeated here only if there are teams to tell it from; otherwise the
    // top of the page is enough.
    group->Add<EnemyInfoDetailArmyItem>()->SetArmyItem(enemy, !enemy.Teams.empty());
    for (const EnemyTeam& team : enemy.Teams)
        group->Add<EnemyInfoDetailArmyItem>()->SetArmyItem(team, /*withItsLord=*/true);
}

void EnemyInfoDetailView::AddScienceInfo() {
    // Checked before the group is made, so that hidden or empty research leaves no heading behind.
    if (IsWave(*mEnemy) || mEnemy->Science.IsEmpty() || !RevealsAny(scienceFlags)) return;
    const Ref<EnemyInfoDetailGroup> group = AddGroup(Lang::GetString("enemy_research"));
    for (const auto& [id, level] : mEnemy->Science)
        if (const Ptr<ScienceModel> science = Tower::GetScienceModelByID(id); science && science->Config)
            group->Add<EnemyInfoDetailScienceItem>()->SetItem(*science);
}

void EnemyInfoDetailView::AddHeroInfo(const EnemyInfoDetailData& data) {
    using enum EnumHeroSmallCardStyle;
    // There are three steps of detail, and the highest one that is revealed wins: with both the
    // HeroSpec and the HeroRank flag the cards are in full, with HeroRank alone they have the
    // second style, with HeroLevel alone the first.
    const bool inFull = RevealsAny({Tower::SHOWFLAG_HeroSpec}), withRank = RevealsAny({Tower::SHOWFLAG_HeroRank});
    if (mEnemy->BlockHero || mEnemy->Heros.empty() || !(inFull || withRank || RevealsAny({Tower::SHOWFLAG_HeroLevel})))
        return;
    const EnumHeroSmallCardStyle inPart = withRank ? WatchTowerViewStyleLv2 : WatchTowerViewStyleLv1;
    const auto style = CustomPresenterStyle::For<HeroCardSmall>(inFull ? WatchTowerViewStyleLv3 : inPart);
    const Ref<EnemyInfoDetailGroup> group = AddGroup(Lang::GetString("enemy_heroes"));
    // The cards can be pressed only when the heroes are revealed in full, and the lines with their
    // effects follow the same rule.
    for (const Ref<HeroCardInfo>& hero : TroopParts::CardsOf(mEnemy->Heros))
        group->AddCard(hero, style)->SetClickActive(inFull);
    if (inFull)
        for (const HeroOneSkillValue& effect : data.HeroEffectList) group->AddLine(effect.Name, effect.FormatValue);
}

// No flag is asked in this method: a list shows if it isn't empty. Whatever the tower hides must
// therefore be left out when the record is filled.
void EnemyInfoDetailView::AddAirplaneInfo(const EnemyInfoDetailData& data) {
    if (!data.AirForceScienceList.empty())
        AddGroup(Lang::GetString("enemy_air_research"))->AddLines(data.AirForceScienceList);

    if (!data.AirForceTetrisList.empty()) {
        const Ref<EnemyInfoDetailGroup> group = AddGroup(Lang::GetString("enemy_air_components"));
        // Each component is itself a list of names and values; they all go into one section, with
        // the stripes running on.
        for (const auto& component : data.AirForceTetrisList) group->AddLines(component);
    }

    // This also skips the effects of the series at the end, which show only together with pieces
    // of equipment.
    if (data.AirForceEquipList.empty()) return;
    const auto style = CustomPresenterStyle::For<PresenterAfEquipCell>(EnumEquipCardStyle::EquipCellShowType_Normal);
    const Ref<EnemyInfoDetailGroup> group = AddGroup(Lang::GetString("enemy_air_equipment"));
    for (const EnemyInfoDetailData::Equip& piece : data.AirForceEquipList) {
        const Ref<AirplaneEquipInfo> card = Tower::GetAirplaneEquip(std::to_string(piece.EquipID), piece.StrengthenLv);
        // A piece without its config gets no card, but its effects are still listed below.
        if (card->Config) group->AddCard(card, style);
        group->AddLines(piece.EquipDict);
    }
    for (const auto& series : data.AirForceEquipSerieList) group->AddLines(series);
}

// ---- its arrival. Rallies are described as attacks, and so is the time of a wave ----

void EnemyInfoDetailView::ShowProgress() {
    using enum EnumMarchMethodType;
    if (RevealsAny(timeFlags)) {
        Timer::Every(1, {this, &EnemyInfoDetailView::UpdateProgress}).AddTo(Disposables());
        // Also called at once, so that the bar is right before the first tick. If the march is
        // already there, the page is left straight away.
        return UpdateProgress();
    }
    const EnumMarchMethodType method = MethodOfEnemy(*mEnemy);
    mProgress->SetValue(0);
    mProgressTime->SetText(ArrivalTexts::WithoutTime(*mEnemy, method == MethodRally ? MethodBattle : method));
}

void EnemyInfoDetailView::UpdateProgress() {
    using enum EnumMarchMethodType;
    const int32_t secondsLeft = ArrivalTexts::SecondsLeft(*mEnemy);
    // At 0 seconds the countdown still shows; the page is left once the march is past its time.
    if (secondsLeft < 0) return UIManager::BackToUIMain();
    const EnumMarchMethodType method = MethodOfEnemy(*mEnemy);
    // MarchTime is in milliseconds and the time left in seconds, so 90000 becomes 90 before the
    // two are compared.
    mProgress->SetValue(TroopParts::Progress(secondsLeft, mEnemy->MarchTime / 1000));
    mProgressTime->SetText(
        ArrivalTexts::Countdown(*mEnemy, method == MethodRally || IsWave(*mEnemy) ? MethodBattle : method));
}

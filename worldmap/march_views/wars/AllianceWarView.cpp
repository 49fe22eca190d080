/*
 * Runs two screens: the wars that are on, and the battles of the past, which the first one opens
 * with a button. The first takes its whole list from the controller's TeamChanged; server pushes
 * merely make it ask again. Between lists it removes by the clock what is over, and sorts the rest
 * by what the player can do and how soon. The second collects pages of battles, asking for the
 * next when the list is dragged to its end. A press on a battle requests its report, if the
 * player's rank allows.
 */
#include "worldmap/march_views/wars/AllianceWarView.h"

#include "alliance/core/AllianceModel.h"
#include "app/localization/TimeTexts.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/march_views/wars/AllianceWarCell.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"

namespace {

// Both the range that is asked for and the step of mNextIndex use this, so the pages join without
// gap or overlap: 0 to 99, then 100 to 199.
constexpr int32_t fightsPerPage = 100;

Ptr<AllianceModel> OwnAlliance() { return Systems().WorldMap()->DataRef().CurrentPlayerAllianceModel(); }

// Rallies that he can join, then single attacks, then rallies that he is in.
int32_t RankInList(const MassMarchTeamModel& war) {
    // A lower number stands higher in the list. IsTakePart matters only for wars with a team.
    if (!war.HasTeam()) return 1;
    return war.IsTakePart ? 2 : 0;
}

class AllianceWarResultCell : public UIItem {
public:
    void Binding(const AllianceFightInfo& fight) {
        mUuid = fight.Uuid;
        const bool byMonster = fight.Type == fight.ByMonster, againstMonster = fight.Type == fight.AgainstMonster;
        // The monster's id goes only to the side that the monster is on. The other side gets none
        // and so falls back to the player's name.
        mAttackerText->SetText(NameOf(fight.AttackAlliance, fight.AttackName, byMonster ? fight.MonsterId : ""));
        mDefenderText->SetText(NameOf(fight.DefAlliance, fight.DefName, againstMonster ? fight.MonsterId : ""));
        // Both results come from the one flag, so a battle has no draw: one side shows victory and
        // the other defeat.
        ShowResult(*mAttackerResult, fight.Win);
        ShowResult(*mDefenderResult, !fight.Win);
        // A battle with a monster on either side has no icon. The sprite is set all the same,
        // which doesn't show.
        mKindIcon->SetActive(!byMonster && !againstMonster);
        mKindIcon->SetSprite(
            SpriteCollectionManager::GetSprite(fight.Type == fight.Gathering ? "tile_pop_icon7" : "tile_pop_icon4"));
        // Worked out once when the row is bound; it doesn't count on while the list stays open.
        mTimeText->SetText(
            TimeHelper::GetTimePassDescriptionBySeconds(TimeHelper::GetWorldTimestampInSec() - fight.Time));
    }

private:
    void OnBind(Binder& node) override {
        node("", &AllianceWarResultCell::OnClickReport);
        node("Kind/m_iconNode", mKindIcon)("m_timeTxt", mTimeText);
        node("Attacker/m_resultTxt1", mAttackerResult)("Attacker/m_attTxt", mAttackerText);
        node("Defender/m_resultTxt2", mDefenderResult)("Defender/m_defTxt", mDefenderText);
    }

    // An id that is no number, or that the config doesn't know, leads to the player's name with
    // the alliance's abbreviation. Either name is held to 17 letters.
    static std::string NameOf(const std::string& abbr, const std::string& name, const std::string& monsterId) {
        constexpr int32_t letters = 17;
        const std::optional<int32_t> id = ParseNumber<int32_t>(monsterId);
        const auto monster = id ? MonsterConfig::GetDataById(*id) : nullptr;
        return monster ? WorldMapSpec::FormattedStringByLength(Lang::GetString(monster->Name), letters)
                       : AsTyped(WorldMapSpec::GetFormattedPlayerName(abbr, name, letters));
    }

    static void ShowResult(StyledText& label, bool hasWon) {
        label.SetText(Lang::GetString(hasWon ? "115236" : "115237"));  // "Victory", "Defeat"
        label.SetColorOverride(hasWon ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Warning);
    }

    // Only officers read the reports.
    void OnClickReport() {
        // Rank is tested before the report, so a member of low rank hears about his rank even if
        // there is no report. Having no alliance counts as too low a rank.
        const Ptr<AllianceModel> alliance = OwnAlliance();
        if (!alliance || alliance->Rank <= static_cast<int32_t>(AllianceRankType::Rank_3))
            ToastOf("165332");  // "Only the two highest ranks can read the..."
        else if (mUuid.empty())
            ToastOf("164874");  // "This battle has no report."
        else if (const Ptr<MailSystem> mail = Systems().Mail())
            mail->DataController.SendAllianceFightBulletinDetailCommand(mUuid);
    }

    std::string mUuid;
    Ref<AdvancedImage> mKindIcon;
    Ref<StyledText> mAttackerResult, mAttackerText, mDefenderResult, mDefenderText, mTimeText;
};

}  // namespace

// ---- wars that are on ----

void AllianceWarView::Open() { UIManager::CreateActionBarView<AllianceWarView>(); }

void AllianceWarView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("115190"));  // "War"
}

void AllianceWarView::OnBind(Binder& node) {
    node("m_infoList", mTable)("mTxtNoWarDesc", mNoWarText);
    node("m_bottomNode/m_btnResult", [] { AllianceWarResultView::Open(); });
}

// The handlers are in place before the first request at the end, so its answer can't come too
// early for them.
void AllianceWarView::OnInitializeComponent() {
    WorldMapSystem& world = *Systems().WorldMap();
    // What a push contains is ignored; it only says that the list is out of date. The capture is
    // the world map system and not this view.
    const auto askAgain = [&world](const SFSObject&) { world.DataController().RequestAllianceWars(); };
    for (const char* push : {"push.alliance.team.ls.refresh", "push.alliance.num"})
        Systems().Net()->SFS().AddPushCommandHandler(push, {this, askAgain}).AddTo(Disposables());
    world.MassMarchController().TeamChanged.Subscribe({this, &AllianceWarView::SetWars}).AddTo(Disposables());
    // The rows count down with timers of their own, so the table is rebuilt only if a war has
    // dropped out.
    const auto eachSecond = [this] {
        if (DropWarsThatAreOver()) ShowWars();
    };
    Timer::Every(1, {this, eachSecond}).AddTo(Disposables());
    world.DataController().RequestAllianceWars();
}

// The new list replaces the old one. Wars already over are removed before the rows are built, and
// the result is ignored because the rows are built either way.
void AllianceWarView::SetWars(const RefList<MassMarchTeamModel>& wars) {
    mWars = wars;
    DropWarsThatAreOver();
    ShowWars();
}

// A war is over when the latest of its three times has come. With WaitTime 1300, MarchTime 1420
// and a crash time of 0 it goes at 1420. The number removed becomes the answer: true if there was
// at least one.
bool AllianceWarView::DropWarsThatAreOver() {
    return std::erase_if(mWars, [now = TimeHelper::GetWorldTimestampInSec()](const auto& war) {
        return std::max({war->WaitTime, war->MarchTime, war->TerritoryModel.TerritoryCrashTime}) <= now;
    });
}

// The most pressing war of each kind comes first.
void AllianceWarView::ShowWars() {
    // Within a rank, the end of the current phase decides. At 1000, a war marching until 1100
    // comes before one that gathers until 1300. The time is read once for the whole sort, so a key
    // can't change between comparisons, and equal wars keep their order.
    std::ranges::stable_sort(mWars, {}, [now = TimeHelper::GetWorldTimestampInSec()](const auto& war) {
        return std::pair(RankInList(*war), war->WaitTime > now ? war->WaitTime : war->MarchTime);
    });
    RowList rows;
    for (const Ref<MassMarchTeamModel>& war : mWars)
        rows.Add<AllianceWarCell>(war).Height(AllianceWarCell::HeightFor(*war));
    mNoWarText->SetActive(rows.Count() == 0);
    // MilitaryNum follows the rows, so it also falls when a war runs out between two lists.
    if (const Ptr<AllianceModel> alliance = OwnAlliance()) alliance->MilitaryNum.SetValue(rows.Count());
    // Comes last because the rows are moved away here, and their count is needed above.
    ShowRows(mTable, std::move(rows));
}

// ---- battles of the past ----

void AllianceWarResultView::Open() {
    UIManager::CreateActionBarView<AllianceWarResultView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void AllianceWarResultView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("115203"));  // "Past battles"
}

void AllianceWarResultView::OnBind(Binder& node) {
    node("m_infoList", mTable)("m_busy_indicator", mBusyIndicator)("m_tip", mTip);
}

void AllianceWarResultView::OnInitializeComponent() {
    const auto onEndDrag = [this](Ptr<TableView> table) {
        // mNextIndex grows by whole pages. After 100 battles both are 100 and there may be more;
        // after 140 it is 200, so the last page was short. With exactly 200 battles, one more
        // request brings an empty page, and 200 against 300 ends it.
        const bool wasLastFull = std::ssize(mFights) == mNextIndex;  // else there are no further ones
        if (table->IsContentBottom(0) && wasLastFull) RequestNextPage();
    };
    mTable->onTableViewEndDrag.AddListener({this, onEndDrag});
    // The first page is fetched without a drag.
    RequestNextPage();
}

void AllianceWarResultView::RequestNextPage() {
    // The indicator is also the lock: while it shows, further drags ask for nothing.
    if (mBusyIndicator->IsActive()) return;
    mBusyIndicator->SetActive(true);
    // Remembers which page was asked for, since mNextIndex may have moved on by the time the
    // answer comes.
    const auto onPage = [this, first = mNextIndex](const std::vector<AllianceFightInfo>& page) {
        if (first == mNextIndex) AddPage(page);  // else it was asked for twice, as the first answer was late
    };
    // The last index is part of the range, hence the - 1. The second callback hides the indicator,
    // without which no further page could be requested.
    Systems().WorldMap()->AllianceWarViewController().SendAllianceFightBulletinCommandCommand(
        mNextIndex, mNextIndex + fightsPerPage - 1, {this, onPage},
        {this, [this] { mBusyIndicator->SetActive(false); }});
}

void AllianceWarResultView::AddPage(const std::vector<AllianceFightInfo>& page) {
    // Advances by the full page size even if fewer came. The drag handler needs that difference to
    // notice the end.
    mNextIndex += fightsPerPage;
    mFights.insert(mFights.end(), page.begin(), page.end());
    mTip->SetActive(mFights.empty());
    // The table gets all battles so far, not just the new page.
    ShowRows<AllianceWarResultCell>(mTable, mFights);
}

/*
 * Fills an entry of the alliance's home screen, opens its page at a tap and keeps its badge
 * current. Binding resets the cell, then FollowBadge subscribes to the source that fits its type,
 * and the sources call back into the methods that draw the badge. The subscriptions belong to the
 * cell and are cleared at the next Binding, so a reused cell no longer hears its former source.
 * Open is static and works from the type alone, so a page can be opened without a cell. The badge
 * and the tap share their rules, such as the level that unlocks the chests.
 */
#include "alliance/views/AllianceFunCell.h"

#include "alliance/views/AllianceViewParts.h"
#include "battle/campaign/RTSZone.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/hud/BSDetector.h"
#include "engine/time/Timer.h"
#include "social/chat/ChatSystem.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// Empty once his city's level opens the chests.
std::string WhyChestsAreLocked() {
    const int32_t level = AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV();
    // Reaching the level is enough: if the chests unlock at 8, level 8 gives "" and level 7 gives
    // the text with 8 in it.
    return BaseLevel() >= level ? "" : Lang::GetString("castle_level_unlock_text", level);
}

void OpenChests() {
    if (const std::string why = WhyChestsAreLocked(); !why.empty())
        UIManager::CreateConfirmAlert(why);
    else
        Alliances::System().ShowAllianceTreasureList(E_TreasureBoxType::enBoxList);
}

void OpenCommentBoard() {
    ChatSystem& chat = *Systems().Chat();
    chat.ShowChatPage(chat.Channel.GetAllianceCommentContext(Alliances::Mine().UId));
}

void OpenFriendship() {
    AllianceFriendController& friends = Alliances::System().Friend;
    // Without a friend he gets the page for finding one, which itself moves on to the friend's
    // page once there is a friend.
    if (friends.FriendUuid.Value().empty()) return Alliances::System().ShowAllianceFriendView();
    friends.OpenFriendAllianceView(friends.CanOperationFriend());
}

}  // namespace

// The gates come in order: the war view returns before either check, help has a check of its own,
// and the rest share the stricter one. A new type needs a case below and must suit the gate it
// falls under.
void AllianceFunCell::Open(FunCellType type) {
    using enum FunCellType;
    AllianceSystem& system = Alliances::System();
    // The wars can be watched from everywhere.
    if (type == Type_AllianceWarView) return Systems().WorldMap()->ShowAllianceWarView();
    // He can help members while he is on another server.
    if (type == Type_AllianceHelpView ? Alliances::IsRefusedAsMigrated() : Alliances::IsRefusedAwayFromHome()) return;
    // clang-format off
    switch (type) {
        case Type_AllianceTerritoryView: return system.ShowAllianceTerritoryView();
        case Type_AllianceScienceView: return system.ShowAllianceScienceView();
        case Type_AllianceShopView: return system.ShowAllianceShopView();
        case Type_AllianceHelpView: return system.ShowAllianceHelpView();
        case Type_ChatView: return OpenCommentBoard();
        case Type_AllianceBOSS: return system.ShowALlianceBossView();
        case Type_AllianceInternalRanking: return system.ShowAllianceInternalRankingView();
        case Type_AllianceChest: return OpenChests();
        case Type_AllianceTask: return system.ShowAllianceTaskView();
        case Type_AllianceGift: return system.ShowAllianceGiftView();
        case Type_AllianceFriend: return OpenFriendship();
        // Reached by the members' entry, which has no page here; a tap on it does nothing.
        default: return;
    }
    // clang-format on
}

void AllianceFunCell::OnBind(Binder& node) {
    // Reads mType at the tap, so the handler is bound once and still fits after the cell has been
    // given other data.
    node("mContentBg", mBackground, [this] { Open(mType); });
    node("m_sprFun1", mDecoration)("m_sprIcon1", mIcon)("m_nodeTipNum1", mBadge);
    node("Texts/m_lblTitle1", mTitle)("Texts/m_lblTip1", mTip);
}

void AllianceFunCell::Binding(const AllianceFuncCellData& data, int index) {
    ClearDisposable();
    mType = data.type;
    // Neighbouring cells alternate: index 0 gets the first background, 1 the second, 2 the first
    // again.
    Alliances::ShowIcon(mBackground, index % 2 == 0 ? "allianceFun_bg1" : "allianceFun_bg2");
    Alliances::ShowIcon(mIcon, data.icon);
    // Set in both cases, because the cell may have shown an entry with a decoration before.
    mDecoration->SetActive(!data.bg.empty());
    if (!data.bg.empty()) Alliances::ShowIcon(mDecoration, data.bg);
    mTitle->SetText(Lang::GetString(data.title));
    // Tip and badge are emptied for types that FollowBadge leaves alone, such as the shop; they
    // would otherwise keep what the last entry showed.
    ShowTip("");
    ShowCount(0);
    // Must stay last: subscribing can fill in the tip and the badge at once, and the resets above
    // would wipe them out.
    FollowBadge();
}

void AllianceFunCell::FollowBadge() {
    using enum FunCellType;
    // Before the migration test, just as Open lets the wars through before its checks.
    if (mType == Type_AllianceWarView) return FollowCount(Alliances::Mine().MilitaryNum);
    // From here on the badges are left at 0 for a player in such an alliance.
    if (Me().IsInForeverMigrationAlliance()) return;
    if (mType == Type_AllianceHelpView) FollowCount(Alliances::Mine().Helpcount);
    if (mType == Type_AllianceGift) FollowCount(Alliances::System().AllianceGiftController.PresentCount);
    if (mType == Type_AllianceChest) FollowChests();
    if (mType == Type_AllianceBOSS) FollowBoss();
    if (mType == Type_AllianceTask) FollowTasks();
    if (mType == Type_AllianceFriend) FollowFriendship();
}

void AllianceFunCell::FollowCount(const ReactiveProperty<int32_t>& count) {
    count.Subscribe({this, &AllianceFunCell::ShowCount}).AddTo(Disposables());
}

void AllianceFunCell::FollowBoss() {
    const auto show = [this] {
        ShowDot(Alliances::System().BossCtrl.ShowAllianceFunCellRedTip() ||
                RTSZone::IsShowBubble(RtsBuildingBubbleType::GVE, /*ignoreClick=*/true));
    };
    Alliances::System().BossCtrl.BossDataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
}

void AllianceFunCell::FollowTasks() {
    // The observable only says that something has changed; the number is asked for again each
    // time.
    const auto show = [this] { ShowCount(Alliances::System().AllianceTaskController.GetCanGetRewardTimes()); };
    Alliances::System().AllianceTaskController.TaskDataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
}

// The dot also depends on his rank, which tells nobody of its changes.
void AllianceFunCell::FollowFriendship() {
    const auto show = [this] { ShowDot(Alliances::System().Friend.HasRedPoint()); };
    Timer::Every(0.3, {this, show}).AddTo(Disposables());
    // Spares the cell the first 0.3 seconds without its dot.
    show();
}

void AllianceFunCell::FollowChests() {
    // A locked entry shows the reason and follows nothing, so its tip and badge stay as they are
    // until the next Binding.
    if (const std::string why = WhyChestsAreLocked(); !why.empty()) return ShowTip(why);
    const AllianceTreasureChestCtrl& chests = Alliances::System().TreasureChestCtrl;
    auto showTime = [this](int64_t seconds) {
        const std::string time = TimeHelper::GetTimeStringBySeconds(static_cast<int32_t>(seconds));
        // At 0 the tip becomes empty, and ShowTip hides it.
        ShowTip(seconds > 0 ? Lang::GetString(164028, time) : "");  // "New chests in {0}"
    };
    chests.AutoRefreshLeftTime.Subscribe({this, showTime}).AddTo(Disposables());
    // Any of the three values can change the badge, so each leads to the same method, which reads
    // them all afresh.
    chests.CanFreeTransport.Subscribe({this, &AllianceFunCell::ShowChestBadge}).AddTo(Disposables());
    for (const auto* count : {&chests.MyChestCanRewardCount, &chests.HelpChestCanRewardCount})
        count->Subscribe({this, &AllianceFunCell::ShowChestBadge}).AddTo(Disposables());
}

void AllianceFunCell::ShowChestBadge() {
    if (Alliances::System().AllianceMgr.IsAllianceLimitMember()) return ShowCount(0);
    const AllianceTreasureChestCtrl& chests = Alliances::System().TreasureChestCtrl;
    const int32_t ready = chests.MyChestCanRewardCount.Value() + chests.HelpChestCanRewardCount.Value();
    // A number outranks the dot: 2 own chests and 1 helped give 3, whether or not a free transport
    // is waiting. Only with 0 and 0 does the free transport decide, and then as a dot.
    if (ready >= 1) return ShowCount(ready);
    ShowDot(chests.CanFreeTransport.Value());
}

void AllianceFunCell::ShowCount(int32_t count) {
    // The mode is set each time, because the chests' badge switches between number and dot while
    // the cell is in use.
    mBadge->SetPresentMode(UIRedPointDigital::EnumPresentMode::WithDigital);
    mBadge->SetDigital(count);
}

void AllianceFunCell::ShowDot(bool show) {
    mBadge->SetPresentMode(UIRedPointDigital::EnumPresentMode::NoDigital);
    // In this mode the call switches the plain dot on or off; no number is involved.
    mBadge->SetHasDigital(show);
}

void AllianceFunCell::ShowTip(const std::string& tip) {
    mTip->SetText(tip);
    mTip->SetActive(!tip.empty());
}

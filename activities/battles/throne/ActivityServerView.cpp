/*
 * Draws the servers of a throne event and the buffs that its winners get. InitActivityServerView
 * sorts the servers into two sides or one free list by the group type, and each entry then looks
 * up its kingdom in the world map's server list. An entry whose kingdom isn't in that list shows a
 * placeholder until the view is filled again. Pressing a server leads to its place on the world
 * map, and pressing a buff opens its tips.
 */
#include "activities/battles/throne/ActivityServerView.h"

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PresentationTables.h"
#include "effects/status/BuffSystem.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

namespace Throne {

// ---- servers ----

namespace {

// In grouping mode the whole team counts: if the player's team is 2, each server of team 2 is on
// his side. In the other modes only his own server is.
bool IsOnOwnSide(const ServersModel& server, const ActivityThroneModel& model) {
    if (model.GroupType == EnumThroneGroupType::GroupingMode) return server.Team == model.SelfTeam();
    return server.Id == ActivityThroneModel::SelfServer();
}

class ActivityServerItem : public UIItem {
public:
    void InitActivityServerItem(const ServersModel& server, EnumThroneType throneType,
                                const ActivityThroneModel& model) {
        mServerId = server.Id;
        mButton->SetEnabled(throneType == EnumThroneType::MoreKill);  // only then are the borders open
        mScore->SetText(ResourcePresentSpec::GetFormattedResourceString(server.S));

        // This is null for a server that the list doesn't hold. The checks below then hide the
        // marks and the duel part, and the number reads as "none".
        const auto kingdom = Systems().WorldMap()->ServerListController().GetServerInfoById(server.Id);
        const bool isOwn = kingdom && server.Id == ActivityThroneModel::SelfServer();
        const bool isDuel = kingdom && model.GroupType == EnumThroneGroupType::OneVsOne;
        mOwnSideGround->SetActive(kingdom && IsOnOwnSide(server, model));
        mOwnMark->SetActive(isOwn);
        mDuel->SetActive(isDuel);
        // A duel shows the kingdom's name, type and king in place of the number, so just one of
        // the two parts is visible.
        mNumber->SetActive(!isDuel);
        mNumber->SetText(kingdom ? ServerSpec::Label(server.Id) : Lang::GetString(Lang::None));
        // Without a kingdom there is no icon index, and the image keeps the sprite it had.
        if (kingdom) mIcon->SetSprite(SpriteCollectionManager::GetSprite(Format("server_{0}", kingdom->CityIconIndex)));
        // isDuel already includes the test for a known kingdom, so the pointer isn't null here.
        if (isDuel) ShowKingdom(*kingdom);
    }

private:
    void OnBind(Binder& node) override {
        node("", mButton, &ActivityServerItem::OnClick)("OwnSide", mOwnSideGround);
        node("mIcon", mIcon);
        node("mOwnMark", mOwnMark);
        node("mLblNumber", mNumber);
        node("Duel", mDuel);
        node("Duel/mLblKingdom", mKingdom);
        node("Duel/mLblType", mType);
        node("Duel/mLblKing", mKing);
        node("Score/mLblScore", mScore);
    }

    void ShowKingdom(const ServerListInfo& kingdom) {
        const ServerListModelInfo& info = kingdom.ServerListModelInfo;
        mKingdom->SetText(AsTyped(kingdom.KingdomName()));
        // "Standard kingdom", "War kingdom"
        const char* types[] = {"w10120", "w10121"};
        // Only types 0 and 1 have a name. Another value, such as 2 or -1, gives an empty text
        // instead of an index outside the array.
        mType->SetText(info.Type >= 0 && info.Type < std::ssize(types) ? Lang::GetString(types[info.Type]) : "");
        mKing->SetText(Lang::GetString(110025,  // "King: {0}"
                                       AsTyped(info.KingName.empty() ? Lang::GetString(Lang::None) : info.KingName)));
    }

    void OnClick() {
        // Looked up at the press and not when the item is filled, because the reply with these
        // points may arrive later. A server without a point leads to the middle of the map.
        const RapidVector2Int point =
            Systems().Activity()->GetActivityThroneController().GetCrossDefendServerPointByServerID(mServerId);
        Systems().WorldMap()->EnterWorldWithCheck(mServerId, point.x, point.y);
        UIManager::BackToUIMain();  // last, as it closes this page
    }

    Ref<AdvancedImage> mIcon;
    Ref<Node> mOwnSideGround, mOwnMark, mDuel;
    Ref<StyledText> mNumber, mKingdom, mType, mKing, mScore;
    Ref<UIButton> mButton;
    int32_t mServerId = 0;
};

}  // namespace

void ActivityServerView::OnBind(Binder& node) {
    node("Heading/mBtnQuestion", &ActivityServerView::OnQuestion);
    node("Sides", mSides);
    node("Sides/mLeft", mLeft);
    node("Sides/mRight", mRight);
    node("mFree", mFree);
}

// Fills only the lists that fit the group type and hides the containers of the empty ones. A duel
// needs exactly two servers: with one or three of them in OneVsOne, all lists stay empty and
// neither part is visible.
void ActivityServerView::InitActivityServerView(EnumThroneType throneType, const ActivityThroneModel& model) {
    using enum EnumThroneGroupType;
    mThroneType = throneType;
    std::vector<ServersModel> left, right, free;
    if (model.GroupType == OneVsOne && model.Servers.size() == 2) {
        // In a duel the order of the data decides the sides, so the player's own server can stand
        // on the right. In grouping mode his team is on the left.
        left = {model.Servers[0]};
        right = {model.Servers[1]};
    }
    if (model.GroupType == GroupingMode)
        for (const ServersModel& server : model.Servers) (IsOnOwnSide(server, model) ? left : right).push_back(server);
    if (model.GroupType == FreeMode) free = model.Servers;

    auto bind = [&](ActivityServerItem& item, const ServersModel& server) {
        item.InitActivityServerItem(server, throneType, model);
    };
    ShowItems<ActivityServerItem>(mLeft, left, bind);
    ShowItems<ActivityServerItem>(mRight, right, bind);
    ShowItems<ActivityServerItem>(mFree, free, bind);
    mSides->SetActive(!left.empty() || !right.empty());
    mFree->SetActive(!free.empty());
}

// The text follows the type kept by the last InitActivityServerView, since the button itself
// passes nothing.
void ActivityServerView::OnQuestion() {
    // "The points of all its commanders make a kingdom's score. The side..."
    GameHelpSpec::ShowHelpTips(mThroneType == EnumThroneType::MoreKill ? Lang::GetString("cross_kingdom_kill_info")
                                                                       : Lang::GetString(160145));
}

// ---- buffs ----

namespace {

class ActivityBuffItem : public UIItem {
public:
    // The ID must be one that StatusConfig knows, as its entry is used without a test.
    // InitActivityBuffView removes the others first.
    void Binding(int32_t buffID) {
        mBuffId = buffID;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(StatusConfig::GetDataById(buffID)->Icon)));
    }

private:
    void OnBind(Binder& node) override {
        // The handler is set before Binding gives the item its buff, so it reads mBuffId at the
        // press.
        node("mIcon", mIcon, [this] { Systems().Buff()->ShowBuffTipsView(mBuffId); });
    }

    Ref<AdvancedImage> mIcon;
    int32_t mBuffId = 0;
};

}  // namespace

void ActivityBuffView::OnBind(Binder& node) {
    // "All commanders of the winning kingdoms get these bonuses when the..."
    node("Heading/mBtnQuestion", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(162434)); });
    node("mBuffs", mBuffs);
}

// The IDs come in one text, joined by semicolons. From "101;102;103", with no status for 102, the
// items for 101 and 103 are made.
void ActivityBuffView::InitActivityBuffView(const std::string& buffs) {
    std::vector<int32_t> statuses = ParseNumbers(buffs, ';');
    std::erase_if(statuses, [](int32_t id) { return !StatusConfig::GetDataById(id); });
    ShowItems<ActivityBuffItem>(mBuffs, statuses);
}

}  // namespace Throne

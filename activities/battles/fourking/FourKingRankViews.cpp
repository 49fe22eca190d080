/*
 * Fills two pages of the event: a list of buildings with links to their places on the map, and the
 * rankings of camps and players. Both pages send their request when they are initialized and draw
 * when the reply comes. The ranking page parses one reply into two models, and a change of tab
 * redraws from these without asking again. A building's item keeps its place on the map from
 * Binding until the player taps the link.
 */
#include "activities/battles/fourking/FourKingRankViews.h"

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/ResourceSpec.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace FourKings {

namespace {

// ---- buildings ----

struct FourKingBuilding : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("pointId", PositionId).Take("kingdom", CampId); }

    int64_t PositionId = 0;
    EnumFourKingCamp CampId{};
};

class ActivityFourKingBuildingItem : public UIItem {
public:
    void Binding(const Ref<FourKingBuilding>& building, const char* name, const char* icon) {
        // Kept in a member because the link is tapped long after the building was bound.
        mPlace = WorldMapSpec::LocationIdToLogicPosition(building->PositionId);
        mIcon->SetHotImageId(icon);
        mName->SetText(Lang::GetString(name));
        // "Place: "
        mPlaceText->SetText(Format(
            "[color=FF54F95D]{0}[u][link bg=FF54F95D bg_click=00000000]{1}[/link][/u][/color]", Lang::GetString(108534),
            WorldMapSpec::GetFormattedLocation(mPlace, War()->PlayerServer, WorldMapSpec::EnumLocationFormat::Flat)));
        // "Side: "
        mCamp->SetText(Format("<color=#D1B978>{0}</color><color=#FB0D1B>{1}</color>",
                              Lang::GetString("Qunxiongzhengba_28"), FourKingCampModel::GetName(building->CampId)));
    }

private:
    void OnBind(Binder& node) override {
        node("mIcon", mIcon)("Texts/mLblName", mName)("Texts/mLblPos", mPlaceText)("Texts/mLblCamp", mCamp);
    }
    void OnInitializeComponent() override {
        // The link's own text is ignored: mPlace already says where to go.
        mPlaceText->OnLinkClick = {this, [this](const std::string&) { GoThere(); }};
    }
    void GoThere() {
        // Seen from another event's battlefield, the buildings stand in his own kingdom.
        const UserSession& user = User();
        const int32_t kingdom = user.IsInRoom() ? user.SelfServerId : user.CurrentServerId;
        // The windows go first, so that the map and the building tapped on it aren't hidden behind
        // them.
        UIManager::BackToUIMain();
        Systems().WorldMap()->NavigateController().EnterAndTap(kingdom, mPlace);
    }

    // Set by Binding and read by GoThere, so an item has to be bound before its link is of use.
    RapidVector2Int mPlace;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mCamp;
    Ref<UIRichText> mPlaceText;
};

// ---- camps ----

class ActivityFourKingCampRankCell : public UIItem {
public:
    void Binding(const Ref<FourKingRankRewardModel>& row) {
        // A rank counts as free both without camp info and with camp id 0. The second case is the
        // own row of a player who has no camp, since ParseFrom gives that row a camp info in any
        // event.
        const Ptr<FourKingCampInfo> camp = row->CampInfo && row->CampInfo->Id > 0 ? row->CampInfo.Raw() : nullptr;
        mRow->SetRank(row->Rank);
        // Icon, letter and name are set whether or not a camp holds the rank. A cell that showed
        // camp A and is bound again to a free rank thus keeps nothing of A.
        mCampIcon->SetActive(bool(camp));
        mCampName->SetText(camp ? FourKingCampModel::GetName(EnumFourKingCamp{camp->Id}) : "");
        if (camp) {
            mCampIcon->SetHotImageId(FourKingCampModel::GetCampIconSprName(camp->Id));
            mRow->SetName(FourKingCampModel::GetCampName(camp->Id),
                          ResourcePresentSpec::GetFormattedResourceString(camp->Score));
        } else {
            mRow->SetName("", "");
            mRow->SetNoPlayerText(Lang::GetString("Noonerank"));
        }
        mRow->SetRewards(row->Rewards);
        mRow->SetScoreIconVisible(true);
        mRow->SetScorePicName("four_king_score");
        mRow->SetGoToVisible(false);
        // Marks the own camp's row, in the list as well as above or below it. A player without a
        // camp has PlayerCamp 0 and matches no row, because `camp` is null unless its id is above
        // 0.
        mRow->SetBgImage(camp && camp->Id == static_cast<int32_t>(War()->PlayerCamp));
    }

private:
    void OnBind(Binder& node) override {
        node("RewardItemCommon", mRow)("IconImage", mCampIcon)("IconImage/CampText", mCampName);
    }

    Ref<ActivityRankRewardItemCommon> mRow;
    Ref<UIHotImage> mCampIcon;
    Ref<StyledText> mCampName;
};

}  // namespace

void ActivityFourKingBuildingListView::OnBind(Binder& node) {
    node("Tip/mLblTip", mServer)("Scroll/Viewport/Content/Mines", mMines);
    node("Scroll/Viewport/Content/Resources", mResources);
}

void ActivityFourKingBuildingListView::OnInitializeComponent() {
    // The lists stay unfilled until the reply arrives, which goes straight to RefreshView.
    War()->RequestBuildings({this, &ActivityFourKingBuildingListView::RefreshView});
}

void ActivityFourKingBuildingListView::RefreshView(const SFSObject& reply) {
    // "Kingdom"
    mServer->SetText(Lang::Labelled(Lang::GetString(105211), Format("#{0}", War()->PlayerServer)));
    // Fills one of the two lists from its key in the reply. The inner lambda copies the name and
    // icon pointers, which point to literals, so it would stay valid even if it outlived this
    // call.
    const auto show = [&](const Ref<Node>& node, const char* key, const char* name, const char* icon) {
        RefList<FourKingBuilding> buildings;
        reply.Take(key, buildings);
        ShowItems<ActivityFourKingBuildingItem>(
            node, buildings,
            [=](ActivityFourKingBuildingItem& item, const auto& building) { item.Binding(building, name, icon); });
    };
    show(mMines, "moat", "highland_name", "four_king_stronghold");     // "Stronghold", whatever node and key say
    show(mResources, "mine", "Qunxiongzhengba_12", "four_king_mine");  // "Mine"
}

ActivityFourKingRankView::ActivityFourKingRankView() : mActivity(War()) {}

void ActivityFourKingRankView::OnBind(Binder& node) {
    node("SecondTab", mTabs)("CampRank", mCampPage)("CampRank/TableView", mCamps);
    node("CampRank/SelfRect", mOwnCamp);
    node("PlayerRank", mPlayerPage);
}

void ActivityFourKingRankView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString(161137), Lang::GetString(163259)});  // "Camps", "Players"
    // A tab can be changed before the reply is there. The camps' page copes with that: its own row
    // starts as an empty model without camp info, which the cell shows as a free rank.
    mTabs->onTabChanged.AddListener({this, &ActivityFourKingRankView::RefreshView});
    const auto onRanks = [this](const SFSObject& reply) {
        // One reply carries both rankings. The camps' model also needs the player's camp, to pick
        // out the rewards of his own row.
        mPlayerRanks.ParseFrom(reply);
        mCampRanks.ParseFrom(reply, mActivity->PlayerCamp);
        RefreshView();
    };
    mActivity->RequestRanks({this, onRanks});
}

void ActivityFourKingRankView::RefreshView() {
    const bool showsCamps = mTabs->SelectedIndex() == CampTab;
    mCampPage->SetActive(showsCamps);
    mPlayerPage->SetActive(!showsCamps);
    if (showsCamps) {
        // The own row goes in as a list of one, so that the same cell class draws it and the rows
        // of the table.
        ShowItems<ActivityFourKingCampRankCell>(mOwnCamp, RefList<FourKingRankRewardModel>{mCampRanks.SelfModel});
        return ShowRows<ActivityFourKingCampRankCell>(mCamps, mCampRanks.FinalPlayerRewards);
    }
    // Made on the first visit to the players' tab and kept for later ones, so switching back and
    // forth doesn't add a second view.
    if (!mPlayerRankView) mPlayerRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mPlayerPage);
    // Set before ShowView, which draws the rows.
    mPlayerRankView->Look.ScorePicName = "four_king_score";
    mPlayerRankView->ShowView(mPlayerRanks.SelfModel, mPlayerRanks.FinalPlayerRewards);
}

}  // namespace FourKings

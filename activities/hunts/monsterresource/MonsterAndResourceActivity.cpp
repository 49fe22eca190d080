/*
 * Feeds a two-tab page that sends the player to monsters on the world map. ParseFrom takes the
 * dropped item and the participating location digits from the server's messages. The page reads
 * the item once when it opens, while the selected tab picks the entry of Models() that supplies
 * the pictures, the texts and the search target. The search button turns that same entry into a
 * jump on the map.
 */
#include "activities/hunts/monsterresource/MonsterAndResourceActivity.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/TileType.h"

namespace MonsterResource {

void MonsterAndResourceDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (data.ContainsKey("show_item")) ShowItem = data.EnsureGetUtfStringAsInt("show_item", 0);
    // A message without flags leaves both collections as they were. Whatever doesn't depend on the
    // flags has to be parsed above this line.
    if (!data.ContainsKey("resource_flag")) return;
    ResourceFlag = ParseNumbers(data.EnsureGetUtfString("resource_flag"));
    // Inserting without clearing is what makes the set grow: if 3 comes first and 7 later,
    // ResourceFlag is {7} but the set is {3, 7}, so HasResource accepts places ending in either
    // digit.
    ResourceFlagSet.insert(ResourceFlag.begin(), ResourceFlag.end());
}

const std::vector<MonsterAndResourceModel>& MonsterAndResourceActivity::Models() {
    // The order is that of the tabs, since Shown() uses the selected index directly: 0 is the
    // field monster, 1 the large one. A new tab needs an entry here at the same position.
    static const std::vector<MonsterAndResourceModel> models = {
        {"poster_activity_monster", "activity_KillMonster", "active_activity_desc2", "active_activity_desc",
         EnumTileType::FieldMonster, FindLevelType::CrusadeLevelFromBuff},
        {"poster_activity_largeboss", "bossImg_largeboss", "active_activity_desc3", "active_activity_desc1",
         EnumTileType::LargeMonster, FindLevelType::UnlockLargeMonsterLevelNext}};
    return models;
}

// ---- its page ----

namespace {

class ActivityMonsterAndResourceView : public UIItem {
public:
    ActivityMonsterAndResourceView() : mActivity(GetActivity<MonsterAndResourceActivity>()) {}

private:
    void OnBind(Binder& node) override {
        node("mNodeTime", mTime)("StyledTabView", mTabs)("mHotSpr", mPoster)("mHotSpr/mSprMonster", mMonster);
        node("mLblSubTitle", mSubtitle)("ScrollView/Viewport/Content/mLblDesc", mDescription);
        node("ScrollView/Viewport/Content/mSprItem", mItemCard);
        node("mBtnFind", &ActivityMonsterAndResourceView::GoToTarget);
    }

    void OnInitializeComponent() override {
        mTime->SetGameActivity(mActivity);
        const int32_t itemId = mActivity->Info.ShowItem;
        // With id 0 there is no item: the card gets no rewards, and RefreshView puts an empty name
        // into the description.
        mItem = itemId == 0 ? nullptr : RewardItemFactory::CreateRewardItem(itemId, 0);
        if (mItem) mItemCard->SetRewards({mItem});
        // "Monsters", "Large monsters"
        mTabs->InitTabs({Lang::GetString("active_activity_tab1"), Lang::GetString("active_activity_tab2")});
        mTabs->onTabChanged.AddListener({this, &ActivityMonsterAndResourceView::RefreshView});
        // The listener only hears later changes of the tab, so the first filling is done by hand.
        // It comes after InitTabs and after mItem is set, because it reads both.
        RefreshView();
    }

    const MonsterAndResourceModel& Shown() const {
        return mActivity->Models()[static_cast<size_t>(mTabs->SelectedIndex())];
    }

    void RefreshView() {
        mPoster->SetHotImageId(Shown().Poster);
        mMonster->SetSprite(SpriteCollectionManager::GetSprite(Shown().Monster));
        mSubtitle->SetText(Lang::GetString(Shown().Title));
        mDescription->SetText(Lang::GetString(Shown().Desc, mItem ? mItem->Name() : ""));
    }

    void GoToTarget() {
        // Shown() depends on this page's tabs, so the target is chosen before the page is left.
        const QuestJumper jumper = WorldMapFindTargetJumper(Shown().Target, Shown().Level);
        UIManager::BackToUIMain();
        jumper.Goto();
    }

    const Ref<MonsterAndResourceActivity> mActivity;
    Ref<ItemPresenterInfo> mItem;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mPoster;
    Ref<AdvancedImage> mMonster;
    Ref<StyledText> mSubtitle, mDescription;
    Ref<RewardCardRow> mItemCard;
};

}  // namespace

ACTIVITY_MAKER(MonsterAndResourceActivity, ActivityMonsterAndResourceView)

}  // namespace MonsterResource

/*
 * Fills a row of a ranking from separate setters, each of which switches or writes its own nodes.
 * The rewards and the point on the world map are also kept in members, because the two buttons
 * need them when they are pressed later. The rewards button opens the whole list in a view of its
 * own, and the other one leaves for the map. Both buttons are tied to their methods in OnBind, so
 * the setters can be called only after it.
 */
#include "ui/cells/ActivityRankRewardItemCommon.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/core/UIManager.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"
#include "ui/lists/Rows.h"
#include "ui/richtext/AsTyped.h"
#include "ui/style/StyledText.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {
// Up to three rewards are shown as they are. From the fourth on, two cards and the button share
// the same three places.
constexpr size_t maxShown = 3, shownBesideMore = 2;
constexpr Vector2 rankCardSize{80, 80};
}  // namespace

void ActivityRankRewardItemCommon::OnBind(Binder& node) {
    node("GreenBgImage", mOthersBackground);
    node("YellowBgImage", mOwnBackground);
    // The nodes count from 1 and the array from 0: Rank1Image goes to mMedals[0].
    for (int i = 0; i < std::ssize(mMedals); ++i) node(Format("Rank{0}Image", i + 1), mMedals[i]);
    node("RankImage", mRankBadge);
    node("RankImage/RankText", mRank);
    node("InfoRect", mPlayerPart);
    node("InfoRect/NameText", mName);
    node("InfoRect/ScoreTitleText", mScoreTitle);
    node("InfoRect/Score/ScoreValueText", mScore);
    node("InfoRect/Score/ScoreIcon", mScoreIcon);
    node("InfoRect/Score/ScoreValueText2", mSecondScore);
    node("InfoRect/Goto", mGoToButton, &ActivityRankRewardItemCommon::OnGoTo);
    node("NoPlayerText", mNoPlayer);
    node("HorizontalLayoutGroup", mRewardCards);
    node("HorizontalLayoutGroup/MoreRewardButton", mMoreRewardButton, &ActivityRankRewardItemCommon::OnMoreRewards);
}

// Ranks 1 to 3 show their medal, and other numbers the badge with the text. 0 is written as "-",
// while -3 stays "-3".
void ActivityRankRewardItemCommon::SetRank(int32_t rank) {
    for (int i = 0; i < std::ssize(mMedals); ++i) mMedals[i]->SetActive(rank == i + 1);
    mRankBadge->SetActive(rank < 1 || rank > std::ssize(mMedals));
    mRank->SetText(rank == 0 ? "-" : std::to_string(rank));
}

void ActivityRankRewardItemCommon::SetBgImage(bool isSelf) {
    mOwnBackground->SetActive(isSelf);
    mOthersBackground->SetActive(!isSelf);
}

void ActivityRankRewardItemCommon::SetName(const std::string& name, const std::string& score) {
    // The two parts exclude each other: an empty name shows the text for a free place and hides
    // name and score together.
    mNoPlayer->SetActive(name.empty());
    mPlayerPart->SetActive(!name.empty());
    mName->SetText(AsTyped(name));
    mScore->SetText(score);
    mScoreTitle->SetText(Lang::GetString(Lang::Score));
}

void ActivityRankRewardItemCommon::SetNoPlayerText(const std::string& text) { mNoPlayer->SetText(text); }
void ActivityRankRewardItemCommon::SetScoreTitle(const std::string& name) { mScoreTitle->SetText(name); }
void ActivityRankRewardItemCommon::SetScoreDesc(const std::string& desc) { mScore->SetText(desc); }

void ActivityRankRewardItemCommon::SetScore2(const std::string& score) {
    mSecondScore->SetActive(!score.empty());
    mSecondScore->SetText(score);
}

void ActivityRankRewardItemCommon::SetScoreIconVisible(bool isVisible) { mScoreIcon->SetActive(isVisible); }
void ActivityRankRewardItemCommon::SetScorePicName(const std::string& name) {
    mScoreIcon->SetSprite(SpriteCollectionManager::GetSprite(name));
}
void ActivityRankRewardItemCommon::SetScorePicScale(Vector2 scale) {
    mScoreIcon->GetNode()->SetLocalScale({scale.x, scale.y, 1});
}
void ActivityRankRewardItemCommon::SetRewardPosXOffset(int32_t offset) {
    mRewardCards->SetAnchoredPosition(mRewardCards->AnchoredPosition() + Vector2{static_cast<float>(offset), 0});
}

void ActivityRankRewardItemCommon::SetRewards(const ItemPresenterInfoList& itemPresenters) {
    // Kept whole for OnMoreRewards. The span below also looks into this member, so it mustn't
    // change before the cards are made.
    mRewards = itemPresenters;
    const bool hasMore = mRewards.size() > maxShown;
    // Three rewards give three cards; four give two cards and the button.
    const std::span shown(mRewards.begin(), hasMore ? shownBesideMore : mRewards.size());
    ShowItems<ItemCardWithNumber>(mRewardCards, shown, [](ItemCardWithNumber& card, const auto& reward) {
        card.SetContextScaleSize(rankCardSize);
        card.SetContext(reward, EnumPresenterStyle::NormalStyle);
    });
    mMoreRewardButton->SetActive(hasMore);
    // The button lies in the same node as the cards, so it is moved behind those just made.
    mMoreRewardButton->SetAsLastSibling();
}

void ActivityRankRewardItemCommon::OnMoreRewards() {
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small, mRewards);
}

// ---- the way to the row's player ----

void ActivityRankRewardItemCommon::GoToPoint(int32_t pointId) {
    // The id must be set first, as SetGoToVisible reads it. An id of 0 or less keeps the button
    // hidden, even when true is asked for.
    mPointId = pointId;
    SetGoToVisible(true);
}

void ActivityRankRewardItemCommon::SetGoToVisible(bool isVisible) { mGoToButton->SetActive(isVisible && mPointId > 0); }

void ActivityRankRewardItemCommon::OnGoTo() {
    // The position is worked out before the views are left. After that no member of the row is
    // read, so it may go away with its view.
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(mPointId);
    UIManager::BackToUIMain();
    Systems().WorldMap()->EnterWorldWithCheck(place.x, place.y);
}

/*
 * Runs the window of a contested building from the request to the tap on the holder's place. Ask()
 * hides the content and sends the request. The reply reveals it, starts a refresh of the state
 * each second and goes to the derived class's Show(), which passes the holder and the facts back
 * to the functions here. The state comes from the tile on the map, not from the reply, so it stays
 * current while the window is open.
 */
#include "worldmap/contested/ContestedTileStatusView.h"

#include "alliance/core/AllianceModel.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"

ContestedTileStatusView::Holder::Holder(const SFSObject& reply) {
    reply.Take("uid", Uid).Take("name", Name).Take("pic", Pic).Take("picVer", PicVer).Take("pid", Pid);
    reply.Take("allianceName", AllianceName).Take("allianceIcon", AllianceIcon);
}

void ContestedTileStatusView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }

void ContestedTileStatusView::OnBind(Binder& node) {
    node("Content", mContent);
    node("Content/TopRect/KingdomNameText", mKingdomNameText);
    node("Content/TopRect/State/KingdomStateText", mKingdomStateText);
    node("Content/TopRect/State/KingdomTimeText", mKingdomTimeText);
    node("Content/Holder/PlayerHead", mPlayerHead)("Content/Holder/Vacant", mVacantMark);
    node("Content/Holder/Texts/mKingName", mHolderNameText);
    node("Content/Holder/Texts/mKingCoor", mHolderPlaceText, &ContestedTileStatusView::OnClickPlace);
    node("Content/Holder/Texts/Alliance", mAlliance);
    node("Content/Holder/Texts/Alliance/AllianceIcon", mAllianceIcon);
    node("Content/Holder/Texts/Alliance/AllianceKingNameText", mAllianceNameText);
    node("Content/Facts", mFacts);
    node("Content/Facts/FactsText", mFactsText);
}

void ContestedTileStatusView::Ask(const Ref<HaveOwnerTileModel>& tile, const std::string& title) {
    mTile = tile;
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, title);
    mContent->SetActive(false);
    // Hides the line until Show() names a kingdom. A window without one, such as the cross
    // defence's, needn't call ShowKingdom() at all.
    ShowKingdom("");
    const auto onReply = [this](const SFSObject& reply) {
        mContent->SetActive(true);
        ShowState();
        Timer::Every(1, {this, &ContestedTileStatusView::ShowState}).AddTo(Disposables());
        Show(reply);
    };
    // Only onReply switches the content on, so content that is still hidden means that no reply
    // was shown.
    const auto onEnd = [this] {
        if (!mContent->IsActive()) Close();  // refused, or never answered
    };
    tile->ParentSystem.TileDetailInfoController().RequestHolder(*tile, {this, onReply}, {this, onEnd});
}

// Needs the tile that Ask() stores, which must be an IContestedTile: the result of the cast isn't
// checked.
ContestState ContestedTileStatusView::TileState() const { return mTile->As<IContestedTile>()->State(); }

// When the time of the state has passed, the battle has begun. Some buildings have no state then.
void ContestedTileStatusView::ShowState() {
    ContestState state = TileState();
    const bool isOver = state.EndTime > 0 && state.EndTime <= TimeHelper::GetWorldTimestampInMilliSec();
    // The end is 0 here, so "War" appears without a countdown until the tile reports a new state.
    if (isOver || state.Title.empty()) state = ContestState::Of(EnumSmallThroneInfoStatus::Battle, 0);
    state.ShowOn(*mKingdomStateText, *mKingdomTimeText);
}

void ContestedTileStatusView::ShowKingdom(const std::string& name) {
    mKingdomNameText->SetText(AsTyped(name));
    mKingdomNameText->SetActive(!name.empty());
}

void ContestedTileStatusView::ShowFacts(const std::string& text) {
    mFacts->SetActive(!text.empty());
    mFactsText->SetText(text);
}

// An empty name means that nobody holds the building: the vacant mark then takes the place of the
// picture, and the place is hidden. The alliance depends on its own name alone.
void ContestedTileStatusView::ShowHolder(const Holder& holder) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(holder.Pid);
    // The name and Pid can have different sources: the cross defence takes the name from the tile
    // and Pid from the reply. A place without a name is therefore dropped.
    mHolderPlace = holder.Name.empty() ? 0 : holder.Pid;
    mHolderNameText->SetText(AsTyped(holder.Name.empty() ? Lang::GetString(Lang::None) : holder.Name));
    mHolderPlaceText->SetText(Format("X:{0} Y:{1}", place.x, place.y));
    mHolderPlaceText->SetActive(mHolderPlace > 0);
    mPlayerHead->SetActive(!holder.Name.empty());
    mVacantMark->SetActive(holder.Name.empty());
    mPlayerHead->SetPlayerInfo(holder.Uid, holder.PicVer);
    mAlliance->SetActive(!holder.AllianceName.empty());
    mAllianceNameText->SetText(AsTyped(holder.AllianceName));
    mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(holder.AllianceIcon)));
}

// Relies on ShowHolder() to hide the text while mHolderPlace is 0, so that a tap has a real place
// to go to. The coordinates are used on the battlefield that the player is looking at.
void ContestedTileStatusView::OnClickPlace() {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(mHolderPlace);
    WorldMapSystem& world = mTile->ParentSystem;
    world.EnterWorldWithCheck(world.NavigateController().CurrentLookAtBattleFieldId, place.x, place.y);
    // Comes last, as `world` was reached through mTile, which belongs to this window.
    Close();
}

/*
 * Places, fills and closes the bubbles on the map, and ends with two complete ones: the offer to
 * unlock an area and a plain text. An Open gets a bubble from the factory, writes its content and
 * calls AutoAdjust, whose timer then keeps calling ShiftIntoScreen and Place to follow the holder.
 * Adjust stops that timer and fixes the position instead. The placing works on mRoot, mBody and
 * mArrow, so a subclass has to call BindBody in its OnBind first.
 */
#include "battle/campaign/views/ClimbTowerBubbles.h"

#include "app/audio/AudioSystem.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "config/types/ResourceType.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/items/ItemCards.h"

void FlashHeroes(const RewardCardRow& row, const ItemPresenterInfoList& rewards) {
    using enum EnumItemPresenterCategory;
    // Cards and rewards are matched by index, so the loop stops at the shorter list: with 5
    // rewards and 3 cards it looks at the first 3.
    for (size_t i = 0; i < std::min(rewards.size(), row.Cards().size()); ++i)
        if (rewards[i]->Category == Hero || rewards[i]->Category == HeroPiece)
            row.Cards()[i]->Presenter()->PlayFlashEffect();
}

// ---- what they share ----

void ClimbTowerBubble::BindBody(Binder& node, std::string_view body, std::string_view arrow) {
    node("Root", mRoot)(body, mBody)(arrow, mArrow);
}

// Hidden until it has been placed for the first time.
void ClimbTowerBubble::AutoAdjust(float size) {
    constexpr double secondsBetween = 0.1;
    mRoot->SetLocalScale({size, size, 1});
    mRoot->SetActive(false);
    // The holder can move, so side and shift are worked out again ten times a second. Without a
    // parent nothing is placed and the bubble stays hidden.
    mTicker = Timer::Every(secondsBetween, {this, [this] {
                                                if (Ptr<Node> holder = Root()->Parent())
                                                    Place(holder->AnchoredPosition().y <= 0, ShiftIntoScreen(*holder));
                                            }});
}

// How far the bubble moves aside, so that all of it is on the screen.
float ClimbTowerBubble::ShiftIntoScreen(Node& holder) const {
    constexpr float margin = 8;
    // The three scales multiply, which turns the body's width into units of the holder's parent.
    const float scale = holder.LocalScale().x * Root()->LocalScale().x * mRoot->LocalScale().x;
    if (!holder.Parent() || scale <= 0) return 0;
    // With a parent 1000 wide, a body 400 wide and a scale of 0.5, the limit is (1000 - 200) / 2 -
    // 8 = 392. A holder at x = 450 is 58 too far out, and dividing by the scale gives a shift of
    // -116 in the body's own units.
    const float maxShift = (holder.Parent()->Size().x - mBody->Size().x * scale) / 2 - margin;
    const float x = holder.AnchoredPosition().x;
    // A body too wide for the screen isn't shifted; std::clamp would be undefined with a negative
    // limit.
    return maxShift <= 0 ? 0 : (std::clamp(x, -maxShift, maxShift) - x) / scale;
}

void ClimbTowerBubble::Adjust(bool isAbove, float x) {
    // The ticker has to stop first, or its next tick would move the bubble away from the fixed
    // position.
    mTicker.Dispose();
    mRoot->SetLocalScale(Vector3::One);
    Place(isAbove, x);
}

// Its arrow points down at the place's sign, or up at the plate below it.
void ClimbTowerBubble::Place(bool isAbove, float x) {
    constexpr float edgeAbove = 74, edgeBelow = -136, upsideDown = 180;
    // Dividing cancels mRoot's scale, so the gap doesn't grow with the bubble: at 1.45, 74 becomes
    // about 51, which is drawn as 74 again.
    const float edge = (isAbove ? edgeAbove : edgeBelow) / mRoot->LocalScale().x;
    // The pivot is the edge facing the place, so a higher body grows away from it.
    mBody->SetPivot({0.5f, isAbove ? 0.0f : 1.0f});
    mBody->SetAnchoredPosition({x, edge});
    // The arrow doesn't take the shift x: it stays at 0 and goes on pointing at the place.
    mArrow->SetAnchoredPosition({0, edge});
    mArrow->SetLocalRotation(Quaternion::Euler({0, 0, isAbove ? 0 : upsideDown}));
    mRoot->SetActive(true);
}

void ClimbTowerBubble::CloseSelf() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // A bubble that the zone holds is closed through the zone; one that is part of another view
    // closes itself.
    if (zone && zone->SingleBubble == static_cast<UIItem*>(this))
        zone->CloseBubble();
    else
        Close();
}

EnumRTSClimbAttack_Type ClimbTowerBubble::ModeToSeeDefences(const RTSResGameLevelData& level) {
    return level.Status == EnumResLevelType::MINE ? EnumRTSClimbAttack_Type::Manage : EnumRTSClimbAttack_Type::Scout;
}

void ClimbTowerBubble::ReplaceFoe(Ptr<RTSResGameLevelData> level) {
    // His own level, or one that is gone, leaves the bubble open and sends nothing.
    if (!level || level->Status != EnumResLevelType::OTHER) return;
    RTSZoneLayer::Find()->ResGameLevelsContainer->SendResLevelRefresh(level->GameLevelData->Pos, level->ResType);
    CloseSelf();
}

// ---- an area ----

void ClimbTowerUnlockPaopao::Open(RTSZoneLayer& zone, Ptr<Node> follow, int32_t areaId, int32_t food) {
    const Ref<ClimbTowerUnlockPaopao> bubble =
        ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerUnlockPaopao>(zone, follow);
    if (!bubble) return;
    bubble->mAreaId = areaId;
    bubble->mUnlockCost = food;
    bubble->mCostText->SetText(std::to_string(food));
    bubble->mCostText->SetColorOverride(WarnIf(UnLockTouchViewEntity::UnlockLackFood(food) > 0));
    bubble->AutoAdjust();
}

void ClimbTowerUnlockPaopao::OnBind(Binder& node) {
    BindBody(node, "Root/Body", "Root/Arrow");
    node("Root/Body/ResCost/BtnCostLabel", mCostText);
    node("Root/Body/UnlockBtn", &ClimbTowerUnlockPaopao::OnUnlock);
}

void ClimbTowerUnlockPaopao::OnInitializeComponent() { Systems().Audio()->PlayUIAudio("rts_popup_show"); }

// Missing food can be replaced by gold.
void ClimbTowerUnlockPaopao::OnUnlock() {
    const Ref<ClimbTowerRoomDataContainer> rooms = RTSZoneLayer::Find()->RoomContainer;
    // The lack is worked out again here, because his food may have changed since Open coloured the
    // price.
    const int64_t lack = UnLockTouchViewEntity::UnlockLackFood(mUnlockCost);
    const int32_t gold =
        lack > 0 ? Systems().Player()->ResToGoldConvertion.getResGlodByType(EnumWorldResourceType::Food, lack) : 0;
    // With enough food, or a lack worth less than 1 gold, the command goes out at once with 0
    // gold.
    if (gold < 1) {
        rooms->SendUnlockAreaCmd(mAreaId, 0);
    } else {
        const Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
        dialog->AddResource(EnumWorldResourceType::Food, lack);
        // The callback is tied to the rooms and has its own copies of area and gold, because this
        // bubble closes below without waiting for his answer.
        dialog->ShowView(
            Lang::GetString("climbtower_unlock_lack"), Lang::GetString("TradingLine_Sell6"), gold,  // "Unlock"
            {rooms, [rooms = rooms.Raw(), area = mAreaId, gold] { rooms->SendUnlockAreaCmd(area, gold); }});
    }
    CloseSelf();
}

// ---- a text ----

void ClimbTowerTipBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const std::string& text) {
    const Ref<ClimbTowerTipBubble> bubble = ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerTipBubble>(zone, follow);
    if (!bubble) return;
    bubble->mText->SetText(text);
    bubble->AutoAdjust();
}

void ClimbTowerTipBubble::OnBind(Binder& node) {
    BindBody(node, "Root/WordsBg", "Root/Arrow");
    node("Root/WordsBg/Label", mText);
}

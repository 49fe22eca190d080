/*
 * Draws a medal: its picture and lock, its big talent, its small talents at the places of a
 * layout, and the lines between them. ShowData runs this in a fixed order, because
 * ShowSmallTalents returns the positions from which ShowLinesFrom draws. Items for small talents
 * are kept and reused for whichever medal comes next, while lines are removed and made anew each
 * time. Taps travel up through callbacks, from the item to the cell and on to the cell's owner.
 */
#include "player/profession/talents/LordTalentMedalCell.h"

#include <numbers>

#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

// ---- the big one ----

void LordTalentBigItem::OnBind(Binder& node) {
    node("", mAnimation)("mSprBG", mBackground)("mSprBigTalent", mBigTalentIcon);
    node("mNodeName", mNamePart)("mNodeName/mLblTalentName", mTalentName);
    // The lambda reads the callback when he taps, so ShowData may set or replace it long after
    // binding.
    node("mBtnClickArea", mTouchArea, [this] { OnBigTalentClicked(); });
}

void LordTalentBigItem::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mTouchArea, {Idientify_Index_Enum::Lordbigitem_Click_7250300});
}

// A chosen talent goes to the other overload. Otherwise a placeholder stands there: in an open
// medal it is coloured and says "Choose", in a locked one it is grey and has no name.
void LordTalentBigItem::SetData(const LordTalentMedal& medal) {
    if (const Ptr<BigTalent> chosen = medal.GetActiviedBigTalent()) return SetData(*chosen);
    mBigTalentIcon->SetSprite(SpriteCollectionManager::GetSprite("icon_lord_talent_big_0"));
    mTalentName->SetText(Lang::GetString(164202));  // "Choose"
    ShowName(medal.IsUnlock());
    SetGray(!medal.IsUnlock());
}

void LordTalentBigItem::SetData(const BigTalent& talent) {
    mBigTalentIcon->SetSprite(SpriteCollectionManager::GetSprite(talent.Icon()));
    mTalentName->SetText(talent.Name());
    // Name and colour are set here too, since the same item may have shown a locked placeholder
    // before.
    ShowName(true);
    SetGray(false);
}

void LordTalentBigItem::SetGray(bool gray) {
    for (const Ref<AdvancedImage>& image : {mBackground, mBigTalentIcon}) ImageExtension::SetGrayForUI(image, gray);
}

// Called with false as well, so that a reused item stops the clip that it began for another medal.
void LordTalentBigItem::PlayFreeChooseAnimation(bool play) {
    if (play)
        mAnimation->Play("Lordtalentbigitem_ready");
    else
        mAnimation->Stop();
}

void LordTalentBigItem::PlaySelectedAnimation() { mAnimation->Play("Lordtalentbigitem_open"); }

// ---- a small one ----

void LordTalentSmallItem::OnBind(Binder& node) {
    node("", mAnimation)("mSprBG", mBackground)("mSprSmallTalent", mSmallTalentIcon)("mSprLearned", mLearnedMark);
    node("mCanRaise", mRaiseMark);
    node("mLblLevel", mLevel)("mNodeName", mNamePart)("mNodeName/mLblTalentName", mTalentName);
    node("mBtnClickArea", mTouchArea, [this] { OnSmallItemClicked(mSmallTalent); });
}

void LordTalentSmallItem::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mTouchArea, {Idientify_Index_Enum::Lordsmallitem_Click_7240400});
}

void LordTalentSmallItem::SetData(const Ref<SmallTalent>& talent) {
    mSmallTalent = talent;
    mTalentName->SetText(talent->Name());
    mSmallTalentIcon->SetSprite(SpriteCollectionManager::GetSprite(talent->Icon()));
    // In a locked medal nothing counts as learned here, whatever its level.
    const bool isOpen = talent->ParentTalentMedal.IsUnlock(), isLearned = isOpen && talent->IsActivied();
    // A talent at 0/3 whose conditions are met has a coloured icon and a yellow level, but its
    // background stays grey until it is learned. At 3/3 CanUpgrade is false, and isLearned alone
    // keeps it lit.
    const bool isLit = isLearned || (isOpen && talent->CanUpgrade());
    ImageExtension::SetGrayForUI(mSmallTalentIcon, !isLit);
    ImageExtension::SetGrayForUI(mBackground, !isLearned);
    mLevel->SetStyle(isLit ? TextStyleEnum::KEL_Yellow_W1_Medium_ : TextStyleEnum::KEL_White_W1_Medium_);
    mLearnedMark->SetActive(talent->IsActivied());
    // Stricter than being lit: the cost must be at hand as well.
    mRaiseMark->SetActive(isOpen && talent->CanUpgrade() && talent->HasEnoughItem2UpgardeOrActivied());
    // Assigning drops the former subscription, so a reused item stops following its last talent.
    // The lambda reads mSmallTalent, which therefore is set first. Only this text follows the
    // level; colours and marks wait for the next SetData.
    mLevelListener = talent->Level.Subscribe(
        {this, [this](int32_t level) { mLevel->SetText(Format("{0}/{1}", level, mSmallTalent->MaxLevel)); }});
}

void LordTalentSmallItem::PlayUpgradeAnimation() { mAnimation->Play(); }

// ---- lines. Their places are those of the talents, so both lie in nodes with one origin ----

class LordTalentLine : public UIItem {
public:
    // Lock leaves the lit part hidden, Unlock shows it, and CanUnlock lets it grow from empty.
    enum class EnumLineType { Lock, Unlock, CanUnlock };

    void SetData(EnumLineType type, Vector2 from, Vector2 to) {
        // The node is placed halfway, made as long as the distance and turned from upright. From
        // (0, 0) to (100, 0) it lies at (50, 0) with height 100, and atan2(100, 0) turns it by -90
        // degrees; to (0, 100) it isn't turned. Its width stays.
        const Vector2 line = to - from;
        Root()->SetAnchoredPosition(from + line * 0.5f);
        Root()->SetSize({Root()->Size().x, line.Length()});
        Root()->SetLocalRotation(
            Quaternion::Euler(0, 0, -std::atan2(line.x, line.y) * 180 / std::numbers::pi_v<float>));
        mLitPart->SetActive(type != EnumLineType::Lock);
        if (type == EnumLineType::CanUnlock) {
            mLitPart->SetFillAmount(0);
            // Fills the lit part within half a second.
            Tween::Value<float>(Root(), 0, 1, 0.5, {this, [this](float part) { mLitPart->SetFillAmount(part); }});
        }
    }

private:
    void OnBind(Binder& node) override { node("mSprLine2", mLitPart); }

    Ref<AdvancedImage> mLitPart;
};

namespace {

// The order matters: a target at its top level can't be upgraded either, but it is learned, so its
// line must be lit. Only a target that can be raised but isn't learned yet gets the animation, and
// only right after the talent before it was raised.
LordTalentLine::EnumLineType LineTo(SmallTalent& next, bool isNews) {
    using enum LordTalentLine::EnumLineType;
    if (next.IsActivied()) return Unlock;
    if (!next.CanUpgrade()) return Lock;
    return isNews ? CanUnlock : Unlock;
}

}  // namespace

// ---- the medal ----

void LordTalentMedalCell::OnBind(Binder& node) {
    // Layouts are counted from 1 by MedalIndex, so these serve medals 1 to 8.
    constexpr size_t layoutCount = 8;
    node("mSprMedal", mMedalPicture)("Name/mLblMedalName", mMedalName);
    node("mLayerLock", mLock)("mLayerLock/mLblLock", mLockText);
    node("mNodeTalentLine", mLines)("mNodeBigTalent", mBigTalentItem)("NodePos{0}", mLayouts, layoutCount);
}

void LordTalentMedalCell::ShowData(const Ref<LordTalentMedal>& medal, const Ref<SmallTalent>& raised) {
    mMedal = medal;
    const bool isLocked = !medal->IsUnlock();
    mMedalName->SetText(medal->Name());
    mLock->SetActive(isLocked);
    mLockText->SetText(Lang::GetString("Lord_level", medal->UlockLevel()));
    mMedalPicture->SetHotImageId(medal->Icon());
    ImageExtension::SetGrayForUI(mMedalPicture, isLocked);
    mBigTalentItem->SetActive(!medal->BigTalentList.empty());
    if (!medal->BigTalentList.empty()) {
        mBigTalentItem->SetData(*medal);
        // Reads mMedal at the time of the tap, so it names the medal that the cell shows by then.
        mBigTalentItem->OnBigTalentClicked = {this, [this] { OnClickBigTalent(mMedal); }};
        mBigTalentItem->PlayFreeChooseAnimation(medal->IsFirstFreeChooseBigTalent());
    }
    const Positions positions = ShowSmallTalents();
    // Without this, each redraw would add its lines to those of the last one.
    RemoveSubitemsFromNode(mLines);
    // With no raised talent the comparison fails for each of them, and no line is animated.
    for (const Ref<SmallTalent>& talent : medal->SmallTalentList) ShowLinesFrom(*talent, positions, talent == raised);
}

LordTalentMedalCell::Positions LordTalentMedalCell::ShowSmallTalents() {
    // A medal whose id ends in 03 takes the layout at index 2. An index outside the list yields no
    // places, hence no small talents and no lines.
    const int32_t layout = mMedal->MedalIndex() - 1;
    const RefList<Node> places =
        layout >= 0 && layout < std::ssize(mLayouts) ? mLayouts[layout]->Children() : RefList<Node>();
    const RefList<SmallTalent>& talents = mMedal->SmallTalentList;
    // Talents beyond the number of places aren't shown; they get no position either, so lines to
    // them are skipped.
    const size_t count = std::min(places.size(), talents.size());
    // Grows only as far as this medal needs. Surplus items of a larger medal are hidden below and
    // kept.
    while (mSmallTalentItems.size() < count)
        mSmallTalentItems.push_back(AddSubitemToNode<LordTalentSmallItem>(places[mSmallTalentItems.size()]));
    for (size_t i = count; i < mSmallTalentItems.size(); ++i) mSmallTalentItems[i]->Hide();
    Positions positions;
    for (size_t i = 0; i < count; ++i) {
        const Ref<LordTalentSmallItem>& item = mSmallTalentItems[i];
        // An item may still hang in the layout of the last medal; it moves to the new place and
        // loses its old offset.
        item->SetParent(places[i]);
        item->ResetTransform();
        item->Show();
        item->SetData(talents[i]);
        item->OnSmallItemClicked = OnClickSmallTalent;
        positions[talents[i]->Id] = places[i]->AnchoredPosition();
    }
    return positions;
}

void LordTalentMedalCell::ShowLinesFrom(const SmallTalent& talent, const Positions& positions, bool isRaised) {
    for (int32_t nextId : talent.NextTalentIds()) {
        const auto next = Cast<SmallTalent>(LordTalents().GetTalent(nextId));
        // Checked before Get, for both ends: either may have no place in this layout.
        if (!next || !positions.Has(nextId) || !positions.Has(talent.Id)) continue;  // of another medal
        AddSubitemToNode<LordTalentLine>(mLines)->SetData(LineTo(*next, isRaised), positions.Get(talent.Id),
                                                          positions.Get(nextId));
    }
}

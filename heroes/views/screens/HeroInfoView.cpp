/*
 * Runs the large view of one hero out of a list, where the buttons depend on whether he is owned,
 * captured, on trial or from the handbook. SwitchDisplay sets the hero and his preview together;
 * ShowHeroData then picks which of the two goes on the card and calls ShowButtons, which also
 * fills the part for composing or for a capture. The preview is a scratch copy that HeroToShow
 * rewrites, so the real hero isn't altered by looking at him in another state. Composing, locking
 * and activating the armband finish in callbacks bound to this view.
 */
#include "heroes/views/screens/HeroInfoView.h"

#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/usetool/UseToolViews.h"
#include "config/types/GuideTarget.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroEvaluateMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/skills/HeroArmBindView.h"
#include "heroes/views/HeroAlerts.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardLarge.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "login/session/AwayRefusals.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/ChapterStep.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

// Holds what differs between the two ways to revive a hero, so that one ShowRebirthButton and one
// OnRebirth serve both.
struct HeroInfoView::Rebirth {
    CaptureHeroMgr::Rebirth type;
    int32_t goods;
    // A pointer to member, since the price belongs to each capture: `normal` reads
    // RebornNormalCount and `advanced` reads RebornAdvanceCount from the shown hero's HeroCapture.
    int32_t HeroCapture::* cost;
    const char *question, *lack;
    E_UseToolTopIconTextType top;

    static const Rebirth normal, advanced;
    // Asks the bag at each call, so the button and the later alert both work with the stock of
    // their moment.
    int32_t Held() const { return Bag().GetItemCount(goods); }
};
const HeroInfoView::Rebirth HeroInfoView::Rebirth::normal{
    .type = CaptureHeroMgr::Rebirth::Normal,
    .goods = HeroCardLarge::NORMAL_REBORN_GOODS,
    .cost = &HeroCapture::RebornNormalCount,
    .question = "w10012",  // "Use Smelling Salts x{0} to revive this hero?..."
    .lack = "w10013",      // "Reviving this hero takes Smelling Salts x{0}..."
    .top = E_UseToolTopIconTextType::HeroRebornNormal};
const HeroInfoView::Rebirth HeroInfoView::Rebirth::advanced{
    .type = CaptureHeroMgr::Rebirth::Advanced,
    .goods = HeroCardLarge::ADVANCE_REBORN_GOODS,
    .cost = &HeroCapture::RebornAdvanceCount,
    .question = "w10010",  // "Use Elixir of Life x{0} to bring this hero back as he was?"
    .lack = "w10011",      // "Restoring this hero takes Elixir of Life x{0}..."
    .top = E_UseToolTopIconTextType::HeroRebornAdvance};

namespace {

// For the mail about a capture, which counts as read once the player has seen that here.
void MarkMailAsRead(const std::string& uid) {
    // Without a mail system or without the mail there is nothing to do. A mail already read sends
    // no command, which matters because ShowCapture comes here at each redraw.
    const Ptr<MailSystem> mails = Systems().Mail();
    const auto mail = mails ? mails->DataProvider.GetMailByUid(uid) : nullptr;
    if (mail && !mail->IsReadContent) mails->DataController.SendMailReadCommand(mail->Uid, mail->Type);
}

}  // namespace

Ptr<HeroInfoView> HeroInfoView::Open(const HeroCards& cardList, int32_t enterCardIndex,
                                     EnumHeroCardMiddleStyle cardStyle) {
    // Refuses before a view is created. An empty list has no valid index, so it gives null too.
    if (enterCardIndex < 0 || enterCardIndex >= std::ssize(cardList)) return nullptr;
    const HeroCards heroes = cardList;  // opening this view covers its owner, who may then fill it anew
    const Ref<HeroInfoView> view = UIManager::CreateActionBarView<HeroInfoView>();
    if (!view) return nullptr;
    view->mHeroes = heroes;
    view->mCardStyle = cardStyle;
    // The list must be in place by now, as SwitchDisplay checks the index against mHeroes.
    view->SwitchDisplay(enterCardIndex);
    return view;
}

Ptr<HeroInfoView> HeroInfoView::OpenAlone(HeroCardInfo& hero, bool isEnemy) {
    // A list of one, so both arrows stay hidden.
    const Ptr<HeroInfoView> view = Open({&hero}, 0, EnumHeroCardMiddleStyle::Normal);
    if (!view) return nullptr;
    // ShowButtons switches the parts inside Bottom but not Bottom itself, so this lasts through
    // later redraws.
    view->mBottom->SetActive(false);
    // Open has already filled the card without this flag, so the skills are set once more after
    // it.
    view->mHeroCard->ShowEnemyBuff = isEnemy;
    view->mHeroCard->SetHeroSkills(hero);
    view->mHeroCard->ResetTab();
    return view;
}

void HeroInfoView::OnBind(Binder& node) {
    node("Center/mNodeHeroCard", mHeroCard);
    node("Center/m_btnTransitionEffect", mBestButton, [this] {
        mIsAtHisBest = !mIsAtHisBest;
        ShowHeroData(/*isShowMaxEffect=*/true);
    });
    // The index may fall outside the list by one at either end; SwitchDisplay ignores it then.
    node("Center/mBtnArrowLeft", mLeftButton, [this] { SwitchDisplay(mIndex - 1); });
    node("Center/mBtnArrowRight", mRightButton, [this] { SwitchDisplay(mIndex + 1); });
    node("Center/mRightNode/mSprLockByUser", mLock, &HeroInfoView::OnLock);
    // mHero is read at the click, so the rating is that of the hero now shown. The last argument
    // is true for a hero who isn't the player's own.
    node("Center/mRightNode/mSprEvaluate", mRatingButton,
         [this] { HeroSources::Heroes().HeroEvaluateMgr.OpenEvaluate(std::to_string(mHero->Id), !mHero->IsMyHero()); });

    node("Bottom", mBottom)("Bottom/mNodeRiseButtons", mRiseButtons);
    // The three promotion buttons differ only in the HeroSystem method they pass; Promote does the
    // shared check and the closing.
    node("Bottom/mNodeRiseButtons/m_btnUpgrade", mLevelButton,
         [this] { Promote(&HeroSystem::ShowHeroPromotionLevelView); });
    node("Bottom/mNodeRiseButtons/m_btnEvolution", mStarButton,
         [this] { Promote(&HeroSystem::ShowHeroPromotionStarView); });
    node("Bottom/mNodeRiseButtons/m_btnRankUpgrade", mRankButton,
         [this] { Promote(&HeroSystem::ShowHeroPromotionRankView); });
    node("Bottom/mNodeRiseButtons/m_btnEvolution/mSprTipEvolution", mStarRedDot);
    node("Bottom/mNodeRiseButtons/m_btnRankUpgrade/mSprTipRankUpgrade", mRankRedDot);
    node("Bottom/mNodeRiseButtons/m_btnSpecializedSkill", mSpecialSkillsButton, &HeroInfoView::OnSpecializedSkill);
    node("Bottom/mNodeRiseButtons/m_btnArmBand", mArmbandButton, &HeroInfoView::OnArmband);
    node("Bottom/mNodeCompose", mComposePart)("Bottom/mNodeCompose/mLblPiece", mPieces);
    node("Bottom/mNodeCompose/mBtnCompose", mComposeButton, &HeroInfoView::OnCompose);
    node("Bottom/mNodeCompose/mBtnCompose/btn_effects", mComposeGlow);
    node("Bottom/mNodeCapture", mCapturePart)("Bottom/mNodeCapture/mBtnCapture", mCaptureReportButton,
                                              &HeroInfoView::OnCaptureReport);
    node("Bottom/mNodeCapture/mRebornBtnMax", mAdvancedRebirthButton, [this] { OnRebirth(Rebirth::advanced); });
    node("Bottom/mNodeCapture/mRebornBtnMin", mRebirthButton, [this] { OnRebirth(Rebirth::normal); });
}

void HeroInfoView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mLevelButton, {Idientify_Index_Enum::Heroinfoview_Upgrade_7010500});
    mGuide.AddIdentify(mStarButton, {Idientify_Index_Enum::Heroinfoview_Upgrade_7020500});
    // This one is a StyledButton and has to give its node, while the others are bound as nodes.
    mGuide.AddIdentify(mComposeButton->GetNode(), {Idientify_Index_Enum::Heroinfoview_Compose_10130600});
    mGuide.AddIdentify(mRankButton, {Idientify_Index_Enum::Heroinfoview_Rankupgrade_7030500});
}

void HeroInfoView::OnInitializeComponent() {
    HeroSystem& heroes = HeroSources::Heroes();
    // OnRebirth leaves the view open after sending its command, so the card and its buttons are
    // drawn again once a hero is reborn.
    heroes.CaptrueHeroManager.HeroRebornObserver.Subscribe({this, [this] { ShowHeroData(/*isShowMaxEffect=*/false); }})
        .AddTo(Disposables());
    mRatingButton->SetActive(heroes.HeroEvaluateMgr.EvaluateSwitch);
    const ChapterStep guide("HeroInfoView");
    // The path is copied because `guide` ends with this method, while the node is looked up later.
    if (!guide.Area.empty()) ChapterStep::PointAt(*this, [this, path = guide.Area] { return Root()->Find(path); });
    guide.Publish("HeroInfoViewOpen");
}

void HeroInfoView::OnShow() {
    UIActionBarBaseView::OnShow();
    // Until Open has called SwitchDisplay there is no hero, and nothing to copy or draw.
    if (!mHero) return;
    mPreview = HeroCardInfo::CreatePreviewHero(*mHero);  // the hero may have specialised meanwhile
    ForgetConsumedHeroes();
    ShowHeroData(/*isShowMaxEffect=*/false);
}

// The specialisation may have consumed others of the list.
void HeroInfoView::ForgetConsumedHeroes() {
    // Lists of the other styles are left whole, since their entries needn't be among the player's
    // own heroes.
    if (mCardStyle != EnumHeroCardMiddleStyle::Normal) return;
    // The hero on show is kept even if he is gone, so the search below finds him. Heroes of other
    // players are kept too, as OwnHeroes can't vouch for them.
    std::erase_if(mHeroes, [&](const Ref<HeroCardInfo>& hero) {
        return hero != mHero && hero->IsMyHero() && !OwnHeroes().GetHeroByUUID(hero->UUID);
    });
    // Erasing moves the places: if 0 and 2 are dropped while hero 3 is shown, he is now at 1.
    mIndex = static_cast<int32_t>(std::ranges::find(mHeroes, mHero) - mHeroes.begin());
    ShowArrows();
}

// ---- what is shown ----

void HeroInfoView::SwitchDisplay(int32_t index) {
    if (index < 0 || index >= std::ssize(mHeroes)) return;
    // Taken before mHero is set. The first hero appears without the maximum effect, and later
    // switches ask for it.
    const bool isFirst = !mHero;
    mIndex = index;
    mHero = mHeroes[index];
    // Made anew for each hero, because HeroToShow writes into it.
    mPreview = HeroCardInfo::CreatePreviewHero(*mHero);
    ShowArrows();
    ShowHeroData(!isFirst);
}

void HeroInfoView::ShowArrows() {
    // With a single hero both are hidden, as 0 > 0 and 0 + 1 < 1 are false.
    mLeftButton->SetActive(mIndex > 0);
    mRightButton->SetActive(mIndex + 1 < std::ssize(mHeroes));
}

void HeroInfoView::ShowHeroData(bool isShowMaxEffect) {
    if (!mHero) return;
    // A living captive is shown as he is, without the button for his best state and without the
    // effect. A dead one can be viewed at his best like any other.
    const bool isCaptive = mHero->IsCaptured() && mHero->Status != EnumHeroStatus::Death;
    HeroCardInfo& shownHero = isCaptive ? *mHero : HeroToShow();
    CriticalEvent::Trace(CriticalEventType::UI,
                         Format("[HeroInfo] name:{0} id:{1} lvl:{2} star:{3} rank:{4}", shownHero.Name(), shownHero.Id,
                                shownHero.Level(), shownHero.Star(), shownHero.RankLevel()));
    // In the handbook, a hero who can't reach five stars has no such button, since four stars are
    // shown there anyway.
    mBestButton->SetActive(!isCaptive && (!IsInHandbook() || mHero->GetMaxStar() >= 5));
    const char* asHeIs = IsInHandbook() ? "hero_handbook_star4" : "hero_original_effect";  // "Four stars", ...
    // The button names the state it leads to, not the present one.
    mBestButton->SetButtonText(Lang::GetString(mIsAtHisBest ? asHeIs : "hero_transition_effect"));
    mHeroCard->SetData(&shownHero, isShowMaxEffect && !isCaptive);
    ShowButtons();
}

// The handbook shows four stars, unless the player has switched to the hero's best state.
HeroCardInfo& HeroInfoView::HeroToShow() {
    // May return the real hero himself, so the writes below must come after this line and go to
    // the preview.
    if (!mIsAtHisBest && !IsInHandbook()) return *mHero;
    HeroCardInfo& preview = *mPreview;
    preview.SetRankLevel(HeroConst::MaxRankLevel);
    // The star is set before the level, whose limit in the handbook case is the one for the
    // current star. The power is worked out last, from all values set here.
    preview.SetStar(mIsAtHisBest ? mHero->GetMaxStar() : 4);
    preview.SetLevel(mIsAtHisBest ? preview.Config.GetMaxLevel() : preview.Config.GetMaxLevelWithCurStar());
    // The same preview is rewritten at each toggle, so null is needed to take away an armband
    // given by an earlier call.
    preview.ArmbandData = mIsAtHisBest && preview.Config.IsHeroS() ? HeroCardInfo::GetMaxHeroArmband() : nullptr;
    preview.AwakeSkills = mHero->AwakeSkills;
    preview.SynCalculatePower();
    return preview;
}

void HeroInfoView::ShowButtons() {
    // A hero counts as on trial by his own type or by the style of the whole list.
    const bool isOnTrial = Cast<LimitHeroCardInfo>(mHero) || mCardStyle == EnumHeroCardMiddleStyle::LimitTimeExperience;
    // These cases exclude each other, and a trial comes first: a trial hero in the handbook is
    // neither composed nor own, so he gets the rise buttons but no red dots and no lock.
    const bool isComposed = IsInHandbook() && !isOnTrial, isOwn = !isOnTrial && !isComposed;
    const bool isHeld = isOwn && mHero->IsCaptured();
    mComposePart->SetActive(isComposed);
    mCapturePart->SetActive(isHeld);
    mRiseButtons->SetActive(!isComposed && !isHeld);
    // This button and those for stars and special skills lie inside mRiseButtons, so what is set
    // here shows only while that part does.
    mArmbandButton->SetActive(HeroSources::Switches().HeroArmbandSwitch && mHero->Config.IsHeroS() &&
                              mHero->Include5Star());
    mStarButton->SetActive(!mHero->IsMaxStar());
    mSpecialSkillsButton->SetActive(mHero->Include5Star());
    mStarRedDot->SetActive(isOwn && HeroStarSpec::CheckHeroCanUpgradeStar(mHero));
    mRankRedDot->SetActive(isOwn && HeroRankSpec::CheckHaveHeroRankUpgrade(mHero));
    mLock->SetActive(isOwn && mHero->IsMyHero());
    HeroCardHelper::SetSpriteName(mLock, mHero->IsLockedByUser ? "LockByUser_1" : "LockByUser_2");
    if (isHeld) ShowCapture();
    if (isComposed) ShowComposing();
}

void HeroInfoView::ShowComposing() {
    // ShowHeroPiece fills the label and tells whether the pieces suffice. The colour, the button
    // and the glow all follow that one answer, so they can't disagree.
    const bool isEnough = HeroCardHelper::ShowHeroPiece(mPieces, *mHero);
    mPieces->SetColorOverride(WarnIf(!isEnough));
    mComposeButton->SetInteractable(isEnough);
    mComposeGlow->SetActive(isEnough);
}

void HeroInfoView::ShowCapture() {
    const Ptr<HeroCapture> capture = mHero->CaptureData;
    const bool isDead = mHero->Status == EnumHeroStatus::Death;
    // The report belongs to a living captive and the revival buttons to a dead one, so the two
    // never stand side by side.
    mCaptureReportButton->SetActive(!isDead && capture && capture->OwnHero);
    ShowRebirthButton(*mRebirthButton, Rebirth::normal);
    ShowRebirthButton(*mAdvancedRebirthButton, Rebirth::advanced);
    if (!isDead && capture) MarkMailAsRead(capture->CaptureMailUid);
}

void HeroInfoView::ShowRebirthButton(IconNumberButton& button, const Rebirth& rebirth) {
    const bool canReturn = mHero->Status == EnumHeroStatus::Death && mHero->CaptureData;
    button.SetActive(canReturn);
    // Returns before the price is read, since that goes through CaptureData, which may be null
    // here.
    if (!canReturn) return;
    // If no item is found, the button keeps its icon and still gets its numbers.
    if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(rebirth.goods)) button.SetSpriteName(item->Icon());
    // Stock before price: 3/5 means three held and five needed.
    button.SetNumberText(Format("{0}/{1}", rebirth.Held(), (*mHero->CaptureData).*rebirth.cost));
}

// ---- buttons ----

void HeroInfoView::Promote(Ptr<HeroPromotionView> (HeroSystem::*show)(HeroCardInfo&)) {
    // Holds the hero by a reference of its own, because he is still needed after Close.
    const Ref<HeroCardInfo> hero = mHero;
    // The check tells the player the reason itself, and the view stays open.
    if (HeroSpec::CheckExperienceHero(hero, /*popupTip=*/true)) return;
    Close();
    (HeroSources::Heroes().*show)(*hero);
}

void HeroInfoView::OnSpecializedSkill() {
    // A hero with a chosen direction goes on to the upgrade even on trial; the trial bars only the
    // first choice. The check gives no tip here because a more fitting toast follows.
    if (mHero->Skill && mHero->Skill->IsActiviedSpecSkillDirection())
        HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(*mHero);
    else if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/false))
        ToastOf("timed_xperience_11");  // "A hero on trial can't specialise."
    else
        HeroSources::Heroes().ShowHeroSpecializedSkillChooseView(*mHero);
}

void HeroInfoView::OnArmband() {
    if (mHero->Level() < HeroConst::Max_Lv) return ToastOf("yingxiongbizhang_7");  // "The armband needs level 80."
    // Bound to this hero, so pressing an arrow while the request runs doesn't change whose armband
    // opens.
    const Callback<> open(this, [hero = mHero] { HeroArmBindView::Open(*hero); });
    if (mHero->IsActiveArmBand()) return open();
    // Redraws before asking, so the card behind the alert already shows the new state. A failed
    // activation leaves the view as it is.
    const auto onActivated = [=, this](bool isSuccess) {
        if (!isSuccess) return;
        ShowHeroData(/*isShowMaxEffect=*/false);
        UIManager::CreateConfirmAlert(Lang::GetString("yingxiongbizhang_6"), open);  // "The armband is active. Feed..."
    };
    HeroArmbandSpec::Activate(mHero->UUID, {this, onActivated});
}

void HeroInfoView::OnCompose() {
    const Ref<HeroPieceCardInfo> pieces = HeroSources::Heroes().HeroPieceManager.GetHeroPieceData(mHero->Id);
    const int32_t each = mHero->Config.GetPieceCount();
    // Also keeps the division below from a divisor of zero.
    if (!pieces || each <= 0 || pieces->Count.Value() < each) return;
    const HeroComposeHandler::Response leave(this, [this](bool, Ptr<HeroCardInfo>) {
        OnHeroCompose();
        Close();
    });
    // A number is asked for only where there is a choice: at 30 pieces each, 45 make one hero at
    // once, while 60 open the dialog. While IsInNewer holds, one is made at once however many
    // pieces there are.
    if (pieces->Count.Value() / each < 2 || GuideProvider::IsInNewer())
        return HeroComposeHandler::DoComposeHero(pieces->UUID, each, pieces->HeroSpecId, leave);
    HeroCardCompoundDlg::Open(*mHero, [=](int32_t count) {
        // The handler takes the total of pieces beside the number of heroes: three heroes at 30
        // each send 90.
        HeroComposeHandler::DoComposeMultiHero(pieces->UUID, count * each, pieces->HeroSpecId, count, leave);
    });
}

void HeroInfoView::OnCaptureReport() {
    const Ptr<MailSystem> mails = Systems().Mail();
    // Needs capture data. ShowCapture shows the button for this only when it is there.
    const std::string uid = mHero->CaptureData->CaptureMailUid;
    if (const auto mail = mails->DataProvider.GetMailByUid(uid)) {
        // From here on only `mails` and `mail` are used, so it doesn't matter if this view is
        // closed by the call.
        UIManager::BackToUIMain();
        mails->DataController.MarkAsRead(mail);
        mails->ShowMailReadView(mail);
    } else if (!IsRefusedInSinglePVP()) {  // the server still has a report that is gone from his mailbox
        mails->DataController.ViewOtherPlayerMailReport(Me().Uid, uid, Mail::EnumMailType::MAIL_BATTLE_REPORT);
    }
}

void HeroInfoView::OnRebirth(const Rebirth& rebirth) {
    // Zero or less means there is enough. With 5 needed and 3 held, `lack` is 2, and the alert
    // names both 5 and 2.
    const int32_t need = (*mHero->CaptureData).*rebirth.cost, lack = need - rebirth.Held();
    // `rebirth` may be kept by reference, as both Rebirth objects are static and outlive the
    // alert. The uuid is copied, so the answer applies to the hero who was asked about.
    const auto revive = [uuid = mHero->UUID, &rebirth] {
        HeroSources::Heroes().CaptrueHeroManager.SendHeroRebornCommand(uuid, rebirth.type);
    };
    // The item and its text are made before Close, and after it only these locals are used.
    const auto getMore = [this, &rebirth] {
        const Ref<ItemInfo> item = Bag().EnsureGetItemById(rebirth.goods);
        const auto top = item ? Make<UseItemTopTextData>(rebirth.top, item) : nullptr;
        Close();
        if (item) Systems().Item()->ShowUseToolViewIconText({item}, top);
    };
    if (lack > 0)
        UIManager::CreateConfirmAlert(Lang::GetString(rebirth.lack, need, lack), {this, getMore});
    else
        UIManager::CreateConfirmAlert(Lang::GetString(rebirth.question, need), {this, revive});
}

// The flag isn't flipped here. The command goes out, and the icon follows once the reply tells
// what the lock has become.
void HeroInfoView::OnLock() {
    // A captured hero has no such buttons, and keeps the lock.
    if (!mRiseButtons->IsActive()) return;
    // The name is copied for the toast, since the player may have moved on to another hero before
    // the reply.
    const auto onReply = [this, name = mHero->Name()](bool isLocked) {
        ShowButtons();
        ToastOf(isLocked ? 164957 : 164958, name);  // "{0} is locked, and can't be consumed.", "{0} is unlocked."
    };
    HeroSources::Heroes().HeroDataHandler.SendUserHeroConsumeLockCommand(mHero->UUID, {this, onReply});
}

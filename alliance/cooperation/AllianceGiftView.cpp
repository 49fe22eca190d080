// The gifts of the alliance, and the level that opening them raises.

#include "alliance/views/AllianceViewParts.h"
#include "city/items/ItemModel.h"
#include "ui/animations/UIAnimations.h"
#include "ui/items/ItemPresenter.h"

namespace {

AllianceGiftController& GiftsOfAlliance() { return Alliances::System().AllianceGiftController; }

// A row for a gift, which is in one of three states: it can be opened, it has expired, or it is
// opened.
class AllianceGiftCell : public UIItem {
public:
    void Binding(const Ref<AllianceGiftData>& gift) {
        mGift = gift;
        const Ref<ItemInfo> item = Make<ItemInfo>(gift->ItemId);
        mName->SetText(item->Name());
        // An unopened gift shows its own item, an opened one the first of its rewards, or nothing
        // if it has none.
        if (!gift->IsOpened())
            mCard->SetContext(item, EnumPresenterStyle::BorderIconOnlyStyle);
        else
            mCard->SetContext(gift->ListReward.empty() ? nullptr : gift->ListReward.front(),
                              EnumPresenterStyle::BorderIconOnlyStyle);
        // Tied to the binding: a cell that moves on to another gift must not show the busy state
        // of the former one.
        gift->IsClaiming.Subscribe({mBusy, &Node::SetActive}).AddTo(WhileBound());
        // A press disables the button, and a cell that is bound again would otherwise keep it so.
        mRemoveButton->SetInteractable(true);
        ShowStatus();
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem", mCard)("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
        node("Texts/mNodeTime", mTime)("Texts/mNodeTime/mLblTime", mTimeLeft)("mSprExpired", mExpiredMark);
        node("mBtnOpen", mOpenButton, [this] { GiftsOfAlliance().SendAllianceGiftPickCommand(mGift); });
        node("mBtnOpen/busyIndicator", mBusy);
        node("mBtnRemove", mRemoveButton, [this] {
            // Blocks a second press until the next Binding, which follows from the notification at
            // the end of the request.
            mRemoveButton->SetInteractable(false);
            GiftsOfAlliance().SendAllianceGiftRemoveCommand({mGift->Uuid});
        });
    }
    void OnInitializeComponent() override { mCard->SetSize({96, 96}); }

    // An opened gift and an expired one share the description and the remove button, and differ in
    // the mark, the text and its color. The open button and the time belong to a gift that can
    // still be opened.
    void ShowStatus() {
        const bool canOpen = mGift->CanOpen(), isExpired = !canOpen && !mGift->IsOpened();
        mOpenButton->SetActive(canOpen);
        mTime->SetActive(canOpen);
        mRemoveButton->SetActive(!canOpen);
        mDescription->SetActive(!canOpen);
        mExpiredMark->SetActive(isExpired);
        mDescription->SetText(isExpired ? Lang::GetString(2000299) : mGift->GetRewardStr());  // "This has expired."
        mDescription->SetColorOverride(WarnIf(isExpired));
        // When the time is up, the countdown calls this method again. CanOpen is false by then, so
        // the row turns to expired without a reply from the server, and no further countdown
        // starts.
        if (canOpen) mTimeLeft->UntilMs(mGift->VanishTime, {this, &AllianceGiftCell::ShowStatus});
    }

    Ref<AllianceGiftData> mGift;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mName, mDescription;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledButton> mOpenButton, mRemoveButton;
    Ref<Node> mBusy, mTime, mExpiredMark;
};

// An empty last row, so that the button below the list covers no gift.
class AllianceGiftFooter : public UIItem {};

// The screen holds no gifts itself: it asks the controller for the list when it is set up, redraws
// from the controller's fields on each notification, and empties the list when it unloads.
class AllianceGiftView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(251059));  // "Alliance Gifts"
    }

    void OnBind(Binder& node) override {
        node("NodeTop/mLblPresentLevel", mLevel)("NodeTop/Bar", mBarPart)("NodeTop/Bar/mSprQueueBar", mBar);
        node("NodeTop/Bar/mSprQueueBar/Text", mExp)("mTableView", mGifts)("mLblTip", mEmptyHint);
        node("NodeBottom", mBottom)("NodeBottom/mBtnRemove2", [] {
            if (!GiftsOfAlliance().ListAllianceGiftData.empty())
                GiftsOfAlliance().SendAllianceGiftPickAndDeleteCommand();
        });
    }

    void OnInitializeComponent() override {
        AllianceGiftController& gifts = GiftsOfAlliance();
        gifts.AllianceGiftDataChangeObservable.Subscribe({this, &AllianceGiftView::RefreshView}).AddTo(Disposables());
        gifts.AllianceGiftExpAddObserver.Subscribe({this, &AllianceGiftView::PlayExpAddAni}).AddTo(Disposables());
        gifts.SendAllianceGiftGetCommand();
        mEmptyHint->SetActive(false);  // hidden until the list has come
    }

    void OnUnloaded() override {
        UIActionBarBaseView::OnUnloaded();
        // The controller is reached through the alliance system, so that is checked first. The
        // emptied list later tells OnRemoved that the screen is gone.
        if (Systems().Alliance()) GiftsOfAlliance().ClearData();
    }

    void RefreshView() {
        AllianceGiftController& gifts = GiftsOfAlliance();
        const auto& all = gifts.ListAllianceGiftData;
        RowList rows;
        for (const Ref<AllianceGiftData>& gift : all) rows.Add<AllianceGiftCell>(gift);
        if (!all.empty()) rows.Add<AllianceGiftFooter>([](AllianceGiftFooter&) {});
        ShowRows(mGifts, rows);
        mBottom->SetActive(!all.empty());
        mEmptyHint->SetActive(all.empty());

        // Until a reply brings a maximum above 0, there is no level to show. The divisor of at
        // least 1 below keeps the bar's value finite meanwhile; 30 of 120 points fill a quarter.
        const bool isLevelKnown = gifts.PresentMaxExp > 0;
        mLevel->SetActive(isLevelKnown);
        mBarPart->SetActive(isLevelKnown);
        mLevel->SetText(Lang::GetString("present_level", gifts.PresentLevel));
        mExp->SetText(Format("{0:N0}/{1:N0}", gifts.PresentExp, gifts.PresentMaxExp));
        mBar->SetValue(double(gifts.PresentExp) / std::max(gifts.PresentMaxExp, 1));
    }

    void PlayExpAddAni(int32_t expAdd) {
        if (expAdd < 1) return;
        const Ref<StyledText> text = UIControlUtilitys::CreateStyledTextFor(mBarPart, "Text");
        text->SetStyle(TextStyleEnum::KEL_Green_W1_Normal_);
        text->SetText(Format("+{0}", expAdd));
        // Finished animations are dropped here, at the next gain. Holding several lets the gains
        // of quick openings overlap.
        std::erase_if(mGains, [](const Ref<AllianceGiftExpAddAnimat>& gain) { return !gain->IsPlaying(); });
        const Ref<AllianceGiftExpAddAnimat> gain = Make<AllianceGiftExpAddAnimat>(text, Vector2(0, 20));
        // The label is made for this one gain, so it goes with the end of the animation; otherwise
        // labels would pile up at the bar.
        gain->OnComplete.AddListener([node = Ref<Node>(text->GetNode())] { ::Destroy(node); });
        gain->Play();
        mGains.push_back(gain);
    }

    Ref<StyledText> mLevel, mExp;
    Ref<Slider> mBar;
    Ref<TableView> mGifts;
    Ref<Node> mBarPart, mBottom, mEmptyHint;
    RefList<AllianceGiftExpAddAnimat> mGains;  // the running animations
};

}  // namespace

void AllianceSystem::ShowAllianceGiftView() { Alliances::OpenView<AllianceGiftView>(); }

// The gifts of the alliance, and the level that opening them raises.

#include "alliance/views/AllianceViewParts.h"
#include "city/items/ItemModel.h"
#include "ui/animations/UIAnimations.h"
#include "ui/items/ItemPresenter.h"

namespace {

AllianceGiftController& GiftsOfAlliance() { return Alliances::System().AllianceGiftController; }

class AllianceGiftCell : public UIItem {
public:
    void Binding(const Ref<AllianceGiftData>& gift) {
        mGift = gift;
        const Ref<ItemInfo> item = Make<ItemInfo>(gift->ItemId);
        mName->SetText(item->Name());
        if (!gift->IsOpened())
            mItemPresenter->SetContext(item, EnumPresenterStyle::BorderIconOnlyStyle);
        else
            mItemPresenter->SetContext(gift->ListReward.empty() ? nullptr : gift->ListReward.front(),
                                       EnumPresenterStyle::BorderIconOnlyStyle);
        mOpen->SetInteractable(true);
        mRemove->SetInteractable(true);
        ShowStatus();
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem", mItemPresenter)("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
        node("Texts/mNodeTime", mTimeNode)("Texts/mNodeTime/mLblTime", mTime)("mSprExpired", mExpired);
        node("mBtnOpen", mOpen, [this] {
            mOpen->SetInteractable(false);  // until the reply refreshes the row
            GiftsOfAlliance().SendAllianceGiftPickCommand(mGift->Uuid);
        });
        node("mBtnRemove", mRemove, [this] {
            mRemove->SetInteractable(false);
            GiftsOfAlliance().SendAllianceGiftRemoveCommand({mGift->Uuid});
        });
    }
    void OnInitializeComponent() override { mItemPresenter->SetSize({96, 96}); }

    void ShowStatus() {
        const bool canOpen = mGift->CanOpen(), isExpired = !canOpen && !mGift->IsOpened();
        mOpen->SetActive(canOpen);
        mTimeNode->SetActive(canOpen);
        mRemove->SetActive(!canOpen);
        mDescription->SetActive(!canOpen);
        mExpired->SetActive(isExpired);
        mDescription->SetText(isExpired ? Lang::GetString(2000299) : mGift->GetRewardStr());  // "This has expired."
        mDescription->SetColorOverride(WarnIf(isExpired));
        if (canOpen) mTime->UntilMs(mGift->VanishTime, {this, &AllianceGiftCell::ShowStatus});
    }

    Ref<AllianceGiftData> mGift;
    Ref<ItemPresenter> mItemPresenter;
    Ref<StyledText> mName, mDescription;
    Ref<CountdownLabel> mTime;
    Ref<StyledButton> mOpen, mRemove;
    Ref<Node> mTimeNode, mExpired;
};

class AllianceGiftFooter : public UIItem {};

class AllianceGiftView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(251059));  // "Alliance Gifts"
    }

    void OnBind(Binder& node) override {
        node("NodeTop/mLblPresentLevel", mLevel)("NodeTop/Bar", mBarNode)("NodeTop/Bar/mSprQueueBar", mBar);
        node("NodeTop/Bar/mSprQueueBar/Text", mExp)("mTableView", mTable)("mLblTip", mEmpty);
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
        mEmpty->SetActive(false);  // hidden until the list has come
    }

    void OnUnloaded() override {
        UIActionBarBaseView::OnUnloaded();
        if (Systems().Alliance()) GiftsOfAlliance().ClearData();
    }

    void RefreshView() {
        AllianceGiftController& gifts = GiftsOfAlliance();
        const auto& all = gifts.ListAllianceGiftData;
        RowList rows;
        for (const Ref<AllianceGiftData>& gift : all) rows.Add<AllianceGiftCell>(gift);
        if (!all.empty()) rows.Add<AllianceGiftFooter>([](AllianceGiftFooter&) {});
        ShowRows(mTable, rows);
        mBottom->SetActive(!all.empty());
        mEmpty->SetActive(all.empty());

        const bool hasHeard = gifts.PresentMaxExp > 0;
        mLevel->SetActive(hasHeard);
        mBarNode->SetActive(hasHeard);
        mLevel->SetText(Lang::GetString("present_level", gifts.PresentLevel));
        mExp->SetText(Format("{0:N0}/{1:N0}", gifts.PresentExp, gifts.PresentMaxExp));
        mBar->SetValue(double(gifts.PresentExp) / std::max(gifts.PresentMaxExp, 1));
    }

    void PlayExpAddAni(int32_t expAdd) {
        if (expAdd < 1) return;
        const Ref<StyledText> text = UIControlUtilitys::CreateStyledTextFor(mBarNode, "Text");
        text->SetStyle(TextStyleEnum::KEL_Green_W1_Normal_);
        text->SetText(Format("+{0}", expAdd));
        std::erase_if(mGains, [](const Ref<AllianceGiftExpAddAnimat>& gain) { return !gain->IsPlaying(); });
        const Ref<AllianceGiftExpAddAnimat> gain = Make<AllianceGiftExpAddAnimat>(text, Vector2(0, 20));
        gain->OnComplete.AddListener([node = Ref<Node>(text->GetNode())] { ::Destroy(node); });
        gain->Play();
        mGains.push_back(gain);
    }

    Ref<StyledText> mLevel, mExp;
    Ref<Slider> mBar;
    Ref<TableView> mTable;
    Ref<Node> mBarNode, mBottom, mEmpty;
    RefList<AllianceGiftExpAddAnimat> mGains;  // the running animations
};

}  // namespace

void AllianceSystem::ShowAllianceGiftView() { Alliances::OpenView<AllianceGiftView>(); }

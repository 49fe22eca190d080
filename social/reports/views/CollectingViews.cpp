/*
 * Fills a scrolling list with the entries of one mail and asks for more when the player drags it
 * to its end. Open gives a new view its report before ShowMail, which builds the menu, sends the
 * read command and draws the rows; a subclass supplies the entries and their number. A request for
 * more draws the rows again through its callback, and a flag keeps a second request from starting
 * while one is under way.
 */
#include "social/reports/views/CollectingViews.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardSpec.h"
#include "social/mail/views/MailContentItems.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/views/ReportBlocks.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

class MailResourceCollectionCell : public ReportRowWithBlocks {
public:
    // Has to agree with what Binding shows: an entry without rewards has a fixed height of 90 and
    // no blocks, any other one the title's 50 plus the heights of its blocks. A block added in one
    // place needs its height in the other.
    static float HeightOf(const MailCollectModel& entry) {
        constexpr float title = 50, withoutRewards = 90;
        if (entry.Rewards.empty()) return withoutRewards;
        return title + ReportBlock::RewardsHeight(entry.Rewards) + ReportBlock::HeroesHeight(entry.HeroEffect) +
               ReportBlock::EquipmentHeight(entry.AttAirforceEquipsAttachs, entry.AirforceEquipEffect);
    }

    void Binding(const Ref<MailCollectModel>& entry) {
        mCollection = entry;
        const bool hasRewards = !entry->Rewards.empty();
        // Cuts the year off: a text that begins with 2024-05-01 would begin with 05-01. The text
        // must have at least five characters, as substr throws when it starts beyond the end.
        constexpr size_t yearLength = 5;  // with the character after it
        mPlace->SetText(PlaceText(entry->PointId, entry->ServerId));
        mTime->SetText(LocalTimeText(entry->CreateTime).substr(yearLength));
        // "Get more"
        mName->SetText(hasRewards ? MineName() : Lang::GetString("goto_get_text"));
        mTip->SetActive(!hasRewards);
        if (auto block = Block(Rewards, hasRewards))
            block->ShowRewards(entry->Rewards, /*extraExperience=*/0, entry->ExtraRes);
        if (auto block = Block(Heroes, hasRewards)) block->ShowHeroes(entry->HeroList, entry->HeroEffect);
        if (auto block = Block(Equipment, hasRewards && !entry->AttAirforceEquipsAttachs.empty()))
            block->ShowEquipment(entry->AttAirforceEquipsAttachs, entry->AirforceEquipEffect);
    }

private:
    void OnBind(Binder& node) override {
        node("TItle/mLblName", mName)("TItle/mLblTime", mTime)("mLblTip", mTip)("mNodeBlocks", mBlocksPart);
        // The handler reads mCollection when it is pressed, so it goes to the entry that was bound
        // last.
        node("TItle/mLblPos", mPlace,
             [this] { GoToPlace(mCollection->PointId, mCollection->ServerId, /*opensTile=*/true); });
    }
    // Needs at least one reward, because the first one tells the kind of mine; Binding calls it
    // only then. Level 5 gives "Lv.5" and the product's name, while level -1 takes the name of a
    // super mine without a level.
    std::string MineName() const {
        const EnumWorldResourceType resource =
            RewardSpec::GetWorldResTypeByRewardType(mCollection->Rewards.front()->RewardType);
        constexpr int32_t superMine = -1;
        if (mCollection->Level == superMine) return AreaMineSpec::GetSuperMineNameByType(resource);
        return Format("Lv.{0} {1}", mCollection->Level, WorldMapSpec::GetResourceProductByType(resource));
    }

    Ref<MailCollectModel> mCollection;
    Ref<StyledText> mName, mPlace, mTime;
    Ref<Node> mTip;
};

class ReportMoreCell : public UIItem {  // under the last entry, when there are more
public:
    ReportMoreCell() { SetAsset("mailsystem/prefab/maillistmorecell.assetbundle"); }
};

}  // namespace

// ---- what both lists do (the one of fights: MailMonsterReportView.cpp) ----

void CollectingMailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Mail));
}

void CollectingMailView::OnBind(Binder& node) {
    node("mSprPoster", mPoster)("mInfoList", mEntries)("mBottomMenu", mBottomMenu);
}

void CollectingMailView::OnInitializeComponent() {
    Controller().MailRefreshObserver.Subscribe({this, &CollectingMailView::RefreshSaveButton}).AddTo(Disposables());
    Controller().MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    mEntries->onTableViewEndDrag.AddListener({this, &CollectingMailView::OnEndDrag});
}

void CollectingMailView::ShowMail(const Ref<MailInfoModel>& mail) {
    using enum EnumMailMenuItemType;
    // HasMoreOnServer reads mMail while the rows are drawn, so it is set first. The subclass must
    // have set its report by now too, for the count and the entries come from there.
    mMail = mail;
    // Save has to stay first in this list, since front() is kept as the save button.
    mSaveItem =
        ShowItems<MailMenuItem>(mBottomMenu, std::vector{Save, Delete},
                                [mail](MailMenuItem& item, EnumMailMenuItemType type) { item.RefreshItem(type, mail); })
            .front();
    RefreshSaveButton();
    Controller().SendMailDialogReadCommand(mail);
    RefreshRows();
}

void CollectingMailView::RefreshRows() {
    RowList rows;
    AddEntries(rows);
    if (HasMoreOnServer()) rows.Add<ReportMoreCell>([](ReportMoreCell&) {});
    ShowRows(mEntries, rows);
}

void CollectingMailView::RefreshSaveButton() {
    // A refresh of the mails can arrive before ShowMail, or in a view that never calls it. There
    // is no save button then.
    if (mMail) mSaveItem->RefreshSaveState();
}

bool CollectingMailView::HasMoreOnServer() const {
    // With 20 entries here and 45 in the channel there is more to fetch; at 45 the last row and
    // the requests stop.
    return mMail && static_cast<int32_t>(EntryCount()) < Mails().DataProvider.MailCount.GetTotalCount(mMail->ChannelId);
}

void CollectingMailView::RequestMoreMails() {
    if (mIsRequesting) return;  // the page before this one isn't shown yet
    mIsRequesting = true;
    constexpr int32_t pageSize = 20;
    // With 40 entries held, the request carries 40 and a page size of 20. One callback draws the
    // rows, the other lifts the flag; were it not lifted, the list could never ask again.
    Controller().SendGetMoreMails(mMail->ChannelId, static_cast<int32_t>(EntryCount()), pageSize,
                                  {this, &CollectingMailView::RefreshRows}, {this, [this] { mIsRequesting = false; }});
}

void CollectingMailView::OnEndDrag() {
    if (mEntries->IsContentBottom(0) && HasMoreOnServer()) RequestMoreMails();
}

// ---- gatherings ----

void MailResourceCollectionView::Open(const Ref<MailResourceCollectionInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailResourceCollectionView>();
    view->mReport = report;
    view->ShowMail(report);
}

void MailResourceCollectionView::AddEntries(RowList& rows) {
    for (const Ref<MailCollectModel>& entry : mReport->Collects)
        rows.Add<MailResourceCollectionCell>(entry).Height(MailResourceCollectionCell::HeightOf(*entry));
}

}  // namespace Mail

// The list of alliances, in which a player finds one to join or founds his own.

#include "alliance/views/AllianceNameField.h"
#include "alliance/views/AllianceViewParts.h"
#include "alliance/views/join/AllianceInviteView.h"
#include "alliance/views/join/AllianceSearchItem.h"
#include "city/buildings/BuildingDataProvider.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Null if there is no condition of this type, so callers must check before they use it.
const AllianceCreateCondition* CreateCondition(EnumCreateAllianceCondition type) {
    return Alliances::System().AllianceMgr.TryGetCreateConditionByType(type);
}

// Without a gold condition the price is 0, which ShowCreateConditions presents as free.
int32_t FoundingPrice() {
    const AllianceCreateCondition* gold = CreateCondition(EnumCreateAllianceCondition::Gold);
    return gold ? gold->NeedValue() : 0;
}

// Tickets from mPager go through Request to OnPage, which extends mFound, and ShowList builds the
// rows from it. mKind is not part of a ticket: it applies to whatever Request sends next.
class AllianceSearchView : public UIActionBarBaseView {
public:
    void ShowView(EnumAllianceSearchType type) {
        const bool joins = type == EnumAllianceSearchType::enSearchJoin;
        // "All Alliances"
        ActionProvider->SetTitle(joins ? Lang::GetString("assemble_in_alliance") : Lang::GetString(138062));
        // The bottom bar with the button to found an alliance belongs to joining. Otherwise it is
        // hidden, and its conditions needn't follow the level of the base.
        mBottom->SetActive(joins);
        if (joins) City().BaseLevel.Subscribe({this, &AllianceSearchView::ShowCreateConditions}).AddTo(Disposables());
        // A fresh pager has neither a shown nor a wanted ticket, so Next gives page 1 with an
        // empty key.
        Request(mPager.Next());
    }

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

    void OnBind(Binder& node) override {
        node("topNode/searchNode", mInput)("topNode/btnSearch", &AllianceSearchView::Search);
        node("VerticalTable", mAlliances)("NoResult", mNoResult)("bottomNode", mBottom);
        node("bottomNode/btnAlliance", mCreateButton, [] { Alliances::System().ShowAllianceCreateView(); });
        node("bottomNode/ConditionNode/GoldNode", mGold)("bottomNode/ConditionNode/GoldNode/NumberText", mPrice);
        node("bottomNode/ConditionNode/ConditionText", mCondition);
    }

    void OnInitializeComponent() override {
        const auto loadMore = [this] {
            // mHasMore is false until a page has arrived, so a drag before that requests nothing.
            if (mHasMore && mAlliances->IsContentBottom(0)) Request(mPager.Next());
        };
        mAlliances->onTableViewEndDrag.AddListener({this, loadMore});
    }

    // He can try anyway, unless a chapter is unfinished.
    void ShowCreateConditions() {
        using enum EnumCreateAllianceCondition;
        // A condition that doesn't exist counts as met and blocks nothing.
        const auto isUnmet = [](EnumCreateAllianceCondition type) {
            return CreateCondition(type) && !CreateCondition(type)->Passed();
        };
        std::string price, condition;
        // The order decides which obstacle is named, as just the first unmet one is shown. If both
        // the chapter and the level are missing, he reads about the chapter, and about the level
        // once the chapter is done. With a price of 500, an unmet gold condition gives "500"
        // alone, and when nothing is unmet "500/" stands before the text about the free level.
        if (isUnmet(ChapterQuest)) {
            // "Finish chapter {0} first"
            condition = Lang::GetString(164680, CreateCondition(ChapterQuest)->NeedValue());
        } else if (isUnmet(MainCityLevel)) {
            // "Command Centre level {0}"
            condition = Lang::GetString(115241, CreateCondition(MainCityLevel)->NeedValue());
        } else if (isUnmet(Gold)) {
            price = std::to_string(FoundingPrice());
        } else if (FoundingPrice() < 1) {
            condition = Lang::GetString(Lang::Free);
        } else {  // "500/free from Command Centre level 6 on"
            price = Format("{0}/", FoundingPrice());
            condition = Lang::GetString("alliance_create_free", Alliances::Costs().K6);
        }
        mCreateButton->SetInteractable(!isUnmet(ChapterQuest));
        // An empty price hides the whole gold node, so a case that names a price must fill this
        // string, and the others must leave it empty.
        mGold->SetActive(!price.empty());
        mPrice->SetText(price);
        mCondition->SetText(condition);
    }

    void Search() {
        const std::string& key = mInput->GetText();
        if (const auto ticket = mPager.Search(key)) {
            // Set after the pager has granted a ticket and before Request reads it. Changing it
            // without a ticket would make the next page of the shown list ask for another kind
            // than its first page did.
            mKind = AllianceQuery::ByKey;
            Request(*ticket);
        } else if (key.empty()) {
            ToastOf("search_needs_name");
        }
    }

    void Request(const SearchPager::Ticket& ticket) {
        auto onPage = [this, ticket](const AllianceManager::Page& page) {
            if (mPager.Take(ticket)) OnPage(ticket, page);
        };
        Alliances::System().AllianceMgr.RequestAllianceListData({this, onPage}, {ticket.Key, ticket.Page, mKind});
    }

    void OnPage(const SearchPager::Ticket& ticket, const AllianceManager::Page& page) {
        if (ticket.Page == 1) mFound.clear();
        mFound.insert(mFound.end(), page.ResultList.begin(), page.ResultList.end());
        // No total comes with the page, so a full page is taken as a sign of more. If a page held
        // 20, then 40 alliances would come as 20, 20 and an empty page, which ends the list. This
        // must precede ShowList, whose footer reads mHasMore.
        mHasMore = std::ssize(page.ResultList) >= AllianceManager::PageSize;
        ShowList();
        // Later pages leave the scroll position alone, so he goes on reading where he was.
        if (ticket.Page == 1) mAlliances->ResetScroll();
    }

    void ShowList() {
        RowList rows;
        for (const Ref<AllianceModel>& alliance : mFound) rows.Add<AllianceSearchItem>(alliance);
        // An empty list gets no footer, since mNoResult speaks for it.
        if (!mFound.empty()) rows.Add<AllianceListFooter>(mHasMore);
        ShowRows(mAlliances, rows);
        mNoResult->SetActive(mFound.empty());
    }

    SearchPager mPager;
    AllianceQuery::Kind mKind = AllianceQuery::Default;
    bool mHasMore = false;
    RefList<AllianceModel> mFound;
    Ref<InputField> mInput;
    Ref<TableView> mAlliances;
    Ref<Node> mNoResult, mBottom, mGold;
    Ref<StyledButton> mCreateButton;
    Ref<StyledText> mPrice, mCondition;
};

class AllianceCreateView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("NameNode", mName)("UnionNode", mIntro)("Bottom/btnCancel", &AllianceCreateView::CloseAlert);
        // Both texts are read before the window closes. CreateAlliance gets no callback here, so
        // nothing in this window waits for the outcome.
        node("Bottom/btnCreate", mCreateButton, [this] {
            Alliances::System().AllianceMgr.CreateAlliance(mName->GetText(), mIntro->GetText());
            CloseAlert();  // even if the server refuses
        });
    }

    void OnInitializeComponent() override {
        Alliances::AllowLongText(mIntro);  // no more than can be changed later
        // The name field gets the button's SetInteractable as its callback, so the field decides
        // when the button can be pressed.
        mName->Reset(AllianceNameField::Kind::Name, {mCreateButton, &IconNumberButton::SetInteractable});
        Alliances::ShowPrice(mCreateButton, FoundingPrice());
    }

    Ref<AllianceNameField> mName;
    Ref<InputField> mIntro;
    Ref<IconNumberButton> mCreateButton;
};

}  // namespace

void AllianceSystem::ShowAllianceSearchView(EnumAllianceSearchType type) {
    // The search is opened first so that the alert, if it is due, lies on top of it.
    Alliances::OpenView<AllianceSearchView>()->ShowView(type);
    ShowAlertAddAllianceView();
}

void AllianceSystem::ShowAllianceCreateView() { OpenAlert<AllianceCreateView>(); }

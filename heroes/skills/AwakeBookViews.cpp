/*
 * Shows awake skills as books and pages in shared cells, and lets the player learn, fuse or buy
 * them. A dialog lists the books of skills that the hero doesn't know yet and hands the chosen one
 * to the data provider; a full-screen list puts books and pages on two shelves. Both keep a chosen
 * skill id, where 0 means none, and a tap on a cell changes it and runs ShowBooks again, which
 * redraws cells, detail and buttons. The hero must be set before ShowBooks, since the lists are
 * read from it.
 */
#include "heroes/skills/AwakeBookViews.h"

#include "city/items/ItemSystem.h"
#include "city/items/use/SellAndCompound.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/effects/ImageExtension.h"

namespace {

// The id must have a config row, as the result of the lookup is dereferenced at once; 0, the mark
// for no choice, has to be caught before.
const AwakeskillConfigLine& AwakeRowOf(int32_t skillId) {
    return *HeroAwakeSkillDataProvider::GetAwakeSkillCfgBySkillId(skillId);
}

int32_t BookOrPageOf(int32_t skillId, bool isPage) {
    return isPage ? AwakeRowOf(skillId).Skill_Book_Piece : AwakeRowOf(skillId).Skill_Book;
}

// The number stands in the goods row of the page: with a Compose_Num of 10, ten pages make one
// book. A missing row counts like a page that can't be composed.
int32_t PagesInABook(int32_t skillId) {  // 0 when they make none
    const auto page = GoodsConfig::GetDataById(BookOrPageOf(skillId, /*isPage=*/true));
    return page && page->IsComposeItem() ? page->Compose_Num : 0;
}

// When pages make no book, nothing happens and whenDone isn't called either. The item passed to
// the handler is the page; the one it reports back is dropped, as callers only want to redraw.
void MakeBookOfPages(int32_t skillId, Callback<> whenDone) {
    if (PagesInABook(skillId) > 0)
        Systems().Item()->GetItemCompoundHandler().OnReadyCompoundItem(
            Bag().EnsureGetItemById(BookOrPageOf(skillId, /*isPage=*/true)), [whenDone](Ptr<ItemInfo>) { whenDone(); });
}

std::string BookListTitleOf(EnumHeroAttrType type) {
    using enum EnumHeroAttrType;
    switch (type) {
        case Affairs: return Lang::GetString("awake_44");    // "Books for stewards"
        case Attack: return Lang::GetString("awake_41");     // "Books for officers"
        case Defense: return Lang::GetString("awake_43");    // "Books for defenders"
        case Tech: return Lang::GetString("awake_42");       // "Books for scientists"
        case Diplomacy: return Lang::GetString("awake_40");  // "Books for commanders"
        default: return "";
    }
}

}  // namespace

// "Awakened skill"
void ShowAwakePackages(const std::vector<int32_t>& goodsIds) { PackOffers::Show(goodsIds, Lang::GetString("awake_1")); }

// ---- cells ----

void HeroAwakeSkillBookCell::OnBind(Binder& node) {
    node("Root", mHitArea)("Root/mSelectBg", mSelectedMark)("Root/mIcon", mIcon)("Root/mImgPiece", mPageMark);
    node("Root/mLblRightUp", mLevel)("Root/mLblRightDown", mHeldCount)("mLblName", mCaption);
}

void HeroAwakeSkillBookCell::OnInitializeComponent() {
    const auto onPress = [this](PointerEvent*, bool isHeld) {
        if (isHeld) OnLongPress();
    };
    const Ptr<UGUIEventLongPress> press = UGUIEvents::GetLongPress(mHitArea);
    press->onPress = {this, onPress};
    // The lambda reads ClickCallback at the time of the tap, so owners can set it after this has
    // run and replace it at each redraw.
    press->onPressCancel = {this, [this] { ClickCallback(); }};  // let go early: a tap
}

void HeroAwakeSkillBookCell::OnLongPress() {
    if (LongPressCallback.IsLive())
        LongPressCallback();
    else
        ShowDetail();
}

void HeroAwakeSkillBookCell::ShowDetail() const {
    HeroAwakeSkillDataProvider::ShowAwakeSkillDetail(mSkillId, mSkillLevel);
}

void HeroAwakeSkillBookCell::ShowLearnt(const AwakeSkill& skill) {
    mSkillId = skill.Id;
    mSkillLevel = skill.Level;
    // This overwrites the tap action, so an owner who wants another one must set it after this
    // call.
    ClickCallback = {this, [this] { ShowDetail(); }};
    mIcon->SetHotImageId(skill.Icon());
    mLevel->SetText(std::to_string(skill.Level));
}

// Leaves mSkillLevel alone, so a cell that has shown nothing but books tells of level 1 on a long
// press.
void HeroAwakeSkillBookCell::ShowBook(int32_t skillId, bool isPage, bool isInList) {
    mSkillId = skillId;
    mIcon->SetHotImageId(std::string(AwakeRowOf(skillId).Icon));
    mPageMark->SetActive(isPage);
    mCaption->SetText(isInList ? Lang::GetString(AwakeRowOf(skillId).Name) : "");
    // Three pages held of ten needed read "3/10", and the text turns green at ten. Books show the
    // bare number, or no text at 0. Only cells in a list turn gray at 0.
    const auto showHeld = [=, this, neededPages = isPage ? PagesInABook(skillId) : 0](int64_t held) {
        ImageExtension::SetGrayForUI(mIcon->GetNode(), isInList && held <= 0);
        const std::string booksText = held > 0 ? std::to_string(held) : "";
        mHeldCount->SetText(isPage ? Format("{0}/{1}", held, neededPages) : booksText);
        mHeldCount->SetColorOverride(isPage && held >= neededPages ? EnumTextStyleColorOverride::Green
                                                                   : EnumTextStyleColorOverride::None);
    };
    // The subscription to the item shown before has to go first, or changes of its count would
    // still be written into this cell.
    ClearDisposable();
    if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(BookOrPageOf(skillId, isPage)))
        item->Count.Subscribe({this, showHeld}).AddTo(Disposables());  // he may buy some while he looks
    else
        showHeld(0);  // the cell may have shown another book
}

void HeroAwakeSkillDescItem::OnBind(Binder& node) {
    node("mSkillNode", mBook)("Texts/mName", mName)("Texts/mDesc", mDescription);
}

void HeroAwakeSkillDescItem::Binding(const Ref<AwakeSkill>& skill) {
    mBook->ShowLearnt(*skill);
    mName->SetText(skill->Name());
    mDescription->SetText(skill->Desc());
}

void HeroAwakeSkillDescItem::ShowBook(int32_t skillId, bool isPage) {
    // 0 stands for no skill: the item hides and returns before the config lookup, which needs a
    // real id.
    SetActive(skillId != 0);
    if (skillId == 0) return;
    mBook->ShowBook(skillId, isPage, /*isInList=*/false);
    mName->SetText(Lang::GetString(AwakeRowOf(skillId).Name));
    mDescription->SetText(
        HeroSkillSpec::GetAwakeSkillDesc(skillId, HeroAwakeSkillDataProvider::GetAwakeSkillEffectValue(skillId, 1)));
}

// ---- learning ----

void HeroAwakeSkillLearnDialog::Open(HeroCardInfo& hero, int32_t slot, Callback<> onLearnt, Callback<> onShopping,
                                     int32_t skillId) {
    const Ref<HeroAwakeSkillLearnDialog> dialog = OpenAlert<HeroAwakeSkillLearnDialog>();
    dialog->mHero = &hero;
    dialog->mSlot = slot;
    dialog->mChosenSkillId = skillId;
    dialog->mOnLearnt = std::move(onLearnt);
    dialog->mOnShopping = std::move(onShopping);
    // Comes last, because it reads the hero and the chosen skill set above.
    dialog->ShowBooks();
}

void HeroAwakeSkillLearnDialog::OnBind(Binder& node) {
    node("mScrollView/Viewport/Content/mAwakeSkill", mBooks)("mDetail", mDetail)("Widget", mButtons);
    node("Widget/mBtnLearn", &HeroAwakeSkillLearnDialog::OnLearn);
    node("Widget/mBtnBuy", &HeroAwakeSkillLearnDialog::OnBuy);
}

void HeroAwakeSkillLearnDialog::ShowBooks() {
    std::vector<int32_t> ids = HeroAwakeSkillDataProvider::GetEnableAwakeSkillListByHero(*mHero);
    if (mChosenSkillId == 0 && !ids.empty()) mChosenSkillId = ids.front();
    std::erase_if(ids, [&](int32_t id) { return mHero->HasAwakeSkill(id); });
    ShowItems<HeroAwakeSkillBookCell>(mBooks, ids, [this](HeroAwakeSkillBookCell& cell, int32_t id) {
        cell.ShowBook(id, /*isPage=*/false, /*isInList=*/true);
        cell.SetSelect(id == mChosenSkillId);
        const auto choose = [this, id] {
            mChosenSkillId = id;
            ShowBooks();
        };
        cell.ClickCallback = {this, choose};
    });
    mDetail->ShowBook(mChosenSkillId, /*isPage=*/false);
    // Learning and buying look up the row of the chosen skill, so their buttons must not be there
    // while the id is 0.
    mButtons->SetActive(mChosenSkillId != 0);
}

// A known skill can still be the chosen one: the id may be passed to Open, and ShowBooks picks its
// default before it takes the known skills out.
bool HeroAwakeSkillLearnDialog::CheckUnknown() const {
    const bool isKnown = mHero->HasAwakeSkill(mChosenSkillId);
    if (isKnown) UIManager::CreateConfirmAlert(Lang::GetString("awake_28"));  // "The hero knows this skill already."
    return !isKnown;
}

void HeroAwakeSkillLearnDialog::OnLearn() {
    const AwakeskillConfigLine& row = AwakeRowOf(mChosenSkillId);
    if (Bag().GetItemCount(row.Skill_Book) < 1) return OfferMissingBook();
    if (!CheckUnknown()) return;
    // "{0} has learned {1}."
    const std::string news = Lang::GetString("awake_20", mHero->Name(), Lang::GetString(row.Name));
    const auto onLearnt = [this, news] {
        CloseAlert();
        mOnLearnt();
        UIManager::CreateConfirmAlert(news);
    };
    HeroSources::Heroes().HeroAwakeSkillDataProvider.Learn(mHero->UUID, mSlot, row.Skill_Book, {this, onLearnt});
}

void HeroAwakeSkillLearnDialog::OfferMissingBook() {
    const int32_t pages = PagesInABook(mChosenSkillId);
    // This is settled when the question is asked, not when it is answered. If ten pages make a
    // book and twelve are held, agreeing fuses them and redraws; with nine it goes on to OnBuy, as
    // it does for pages that make no book.
    const bool canFuse = pages > 0 && Bag().IsEnoughItemCount(BookOrPageOf(mChosenSkillId, /*isPage=*/true), pages);
    const auto getBook = [this, canFuse] {
        if (canFuse)
            MakeBookOfPages(mChosenSkillId, {this, &HeroAwakeSkillLearnDialog::ShowBooks});
        else
            OnBuy();
    };
    // "You have no such book. Make one of its pages..."
    UIManager::CreateConfirmAlert(Lang::GetString("awake_10"), {this, getBook});
}

void HeroAwakeSkillLearnDialog::OnBuy() {
    if (!CheckUnknown()) return;
    // The owner hears of it before the packages open and the dialog closes. HeroAwakeView notes it
    // in a flag and brings the dialog back when it is next shown.
    mOnShopping();
    ShowAwakePackages({BookOrPageOf(mChosenSkillId, /*isPage=*/false)});
    CloseAlert();
}

// ---- all books ----

Ptr<HeroAwakeSkillBookListView> HeroAwakeSkillBookListView::Open(HeroCardInfo& hero) {
    const auto view = UIManager::CreateActionBarView<HeroAwakeSkillBookListView>(ViewLayer::ActionBarView,
                                                                                 /*isFullScreen=*/true);
    view->mHero = &hero;
    // Replaces the general title from OnCreateProvider, which doesn't look at the hero.
    view->ActionProvider->SetTitle(BookListTitleOf(hero.Config.Type()));
    view->ShowBooks();
    return view;
}

void HeroAwakeSkillBookListView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("awake_12"));  // "Books"
}

void HeroAwakeSkillBookListView::OnBind(Binder& node) {
    node("mScrollView/Viewport/Content/mAwakeSkill", mBooks)("mScrollView/Viewport/Content/mLblTip", mEmptyHint);
    node("mScrollView/Viewport/Content/mPages", mPages)("mDetail", mDetail);
    node("Widget/mBtnFuse", mFuseButton,
         [this] { MakeBookOfPages(mChosenSkillId, {this, &HeroAwakeSkillBookListView::ShowBooks}); });
    node("Widget/mBtnBuy", mBuyButton, [this] { ShowAwakePackages({BookOrPageOf(mChosenSkillId, mIsPageChosen)}); });
}

void HeroAwakeSkillBookListView::ShowBooks() {
    // Skills that the hero knows already stay in this list, unlike in the learn dialog.
    const std::vector<int32_t> ids = HeroAwakeSkillDataProvider::GetEnableAwakeSkillListByHero(*mHero);
    if (mChosenSkillId == 0 && !ids.empty()) mChosenSkillId = ids.front();
    ShowShelf(mBooks, ids, /*isPage=*/false);
    ShowShelf(mPages, ids, /*isPage=*/true);
    mEmptyHint->SetActive(ids.empty());
    mDetail->ShowBook(mChosenSkillId, mIsPageChosen);
    // Books for a hero who isn't the player's own can be looked at, but neither bought nor fused
    // from here.
    mBuyButton->SetActive(mHero->IsMyHero() && !ids.empty());
    mFuseButton->SetActive(mHero->IsMyHero() && mIsPageChosen);
}

void HeroAwakeSkillBookListView::ShowShelf(Ptr<Node> shelf, const std::vector<int32_t>& skillIds, bool isPage) {
    ShowItems<HeroAwakeSkillBookCell>(shelf, skillIds, [=, this](HeroAwakeSkillBookCell& cell, int32_t id) {
        cell.ShowBook(id, isPage, /*isInList=*/true);
        // Each skill has a cell on both shelves, so the id alone would mark two cells.
        cell.SetSelect(id == mChosenSkillId && isPage == mIsPageChosen);
        const auto onClick = [=, this] {
            mChosenSkillId = id;
            mIsPageChosen = isPage;
            ShowBooks();
        };
        cell.ClickCallback = {this, onClick};
    });
}

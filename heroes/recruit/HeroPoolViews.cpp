/*
 * Fills the screens that show what a pool holds and writes the texts about it.
 * HeroSmallCardListView draws a grid but keeps no selection: it asks its owner which cards are
 * chosen each time it draws them, and a tap goes to the owner first. HeroPoolView puts a title and
 * a help button around that grid. HeroLotteryPoolView takes its cards from a page, sorts them into
 * titled sections, and picks the rule text by switches, a running event and the kind of pool. The
 * odds are plain text, built from the page's rates.
 */
#include "heroes/recruit/HeroPoolViews.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/linkrecruit/ActivityLinkRecruitActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/core/Sort.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/views/HeroCardSmall.h"
#include "login/legal/JapanLanguage.h"

namespace {

struct HeroSmallCardListCell : UIItem {
    void OnBind(Binder& node) override { node("CardPos", Card)("Chosen", Chosen); }

    Ref<ItemPresenter> Card;
    Ref<Node> Chosen;
};

struct HeroLotteryPoolTitle : UIItem {
    void OnBind(Binder& node) override { node("mTitle", mTitle); }
    void Binding(const std::string& title) { mTitle->SetText(title); }

    Ref<StyledText> mTitle;
};

struct HeroLotteryPoolCell : UIItem {
    void Binding(const ItemPresenterInfoList& cards) { Recruiting::ShowCards(*this, Root(), cards, 110); }
};

template <class CARD>
void AddPoolSection(RowList& rows, const std::string& title, RefList<CARD> cards,
                    int32_t (*order)(const Ref<CARD>&, const Ref<CARD>&)) {
    // The order gives a negative number when a comes first, while sorting needs a yes or no. Equal
    // cards give no both ways, as a strict order must. The list was passed by value, so the
    // caller's stays unsorted.
    SortBy(cards, [order](const auto& a, const auto& b) { return order(a, b) < 0; });
    rows.Add<HeroLotteryPoolTitle>(title);
    constexpr size_t cardsInARow = 5;
    // Twelve cards make rows of 0-4, 5-9 and 10-11; the min keeps the last row within the list.
    // Without cards only the title is added.
    for (size_t first = 0; first < cards.size(); first += cardsInARow)
        rows.Add<HeroLotteryPoolCell>(
            ItemPresenterInfoList(cards.begin() + first, cards.begin() + std::min(first + cardsInARow, cards.size())));
}

// The rate is in thousandths of a percent: 1500 is stated as 1.5. It is a float so that the
// division keeps the fraction.
std::string OddsLine(const std::string& name, float rate) { return Format("{0}：   {1}%\n", name, rate / 1000); }

// The sum stays in thousandths of a percent, as the rates are, and is divided only when OddsLine
// prints it.
struct OddsOfQuality {
    std::string lines;
    float sum = 0;
};

// idOf must build the very id under which the page keeps the card's rate, or the card is left out
// or gets the rate of another.
template <class CARD, class LotteryId>
OddsOfQuality FindOdds(const HeroActivityObj& page, const RefList<CARD>& cards, LotteryId idOf, int32_t quality) {
    OddsOfQuality odds;
    for (const Ref<CARD>& card : cards) {
        const auto rate = static_cast<float>(page.RateOf(idOf(*card)));
        // The rate comes from an integer, so comparing the float with 0 is exact.
        if (rate == 0 || card->Config.GetSortQ() != quality) continue;
        odds.lines += OddsLine(card->Name(), rate);
        odds.sum += rate;
    }
    return odds;
}

// A block for each quality, and then their sums.
template <class CARD, class LotteryId>
std::string StateOdds(const HeroActivityObj& page, const RefList<CARD>& cards, LotteryId idOf, const char* heading,
                      const char* sumName) {
    std::string blocks, sums;
    // The quality is the index: 0 is C and 3 is S.
    constexpr std::string_view letters = "CBAS";  // by HeroModeConfig::GetSortQ
    for (int32_t quality = 3; quality >= 0; --quality) {
        const OddsOfQuality odds = FindOdds(page, cards, idOf, quality);
        // Leaves out a quality with no odds to state, which would otherwise have a heading over
        // nothing. For rates of 1500 and 500 the block has two lines, and the closing sum is 2%.
        if (odds.sum <= 0) continue;
        const std::string letter(1, letters[quality]);
        blocks += "\n" + Format(heading, letter) + "\n" + odds.lines + "\n";
        sums += OddsLine(Format(sumName, letter), odds.sum);
    }
    return blocks + sums;
}

}  // namespace

// ---- small cards ----

void HeroSmallCardListView::OnBind(Binder& node) { node("mTableView", mHeroRows); }

void HeroSmallCardListView::ShowList(const HeroCards& heroes) {
    ShowRows<HeroSmallCardListCell>(mHeroRows, heroes, [this](auto& cell, const Ref<HeroCardInfo>& hero) {
        ShowCard(*cell.Card, hero);
        // Asked at each binding and not stored, so a refresh of the rows is enough to move the
        // mark.
        cell.Chosen->SetActive(IsSelected(*hero));
    });
}

void HeroSmallCardListView::ShowCard(ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
    card.SetContext(hero);
    card.SetContextScaleSize({120, 120});
    card.SetSelectAble(IsSelected(*hero));
    // Holds the hero by its own reference, as the click comes long after this call. The owner
    // changes its selection first; then all shown rows are drawn again, since choosing one card
    // may unmark another.
    const auto onClick = [this, hero] {
        OnCardClicked(*hero);
        mHeroRows->RefreshDisplay();
    };
    card.SetClickListener({this, onClick});
    if (const Ptr<HeroCardSmall> head = card.GetItemView<HeroCardSmall>()) {
        head->SetOfficer(hero->Officer());
        head->SetShowLockIcon(true);
    }
}

void HeroPoolView::Open(EnumHeroPoolViewType viewType, const std::string& title, const HeroCards& cards,
                        const std::string& faq) {
    const auto view = Recruiting::OpenScreen<HeroPoolView>();
    view->SetActionBar(viewType == EnumHeroPoolViewType::HeroReplace ? EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX
                                                                     : EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                       title);
    view->mFaq = faq;
    view->mHeroes->ShowList(cards);
}

void HeroPoolView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByPublicId(mFaq); }

// ---- a lottery's pool ----

void HeroLotteryPoolView::Open(const Ref<HeroActivityObj>& page) {
    const auto view = Recruiting::OpenScreen<HeroLotteryPoolView>();
    view->mPage = page;
    RowList rows;
    AddPoolSection(rows, Lang::GetString(Lang::Heroes), page->GeneraterLotteryHeroPool(),
                   HeroSortHelper::SortByUseOderHero0);
    AddPoolSection(rows, Lang::GetString("hero_piece"), page->GenerateLotteryHeroPiecePool(),
                   HeroSortHelper::SortHeroPieceCard);
    view->ShowRows(view->mPool, rows);
}

void HeroLotteryPoolView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(Lang::Prizes));
}

void HeroLotteryPoolView::OnBind(Binder& node) { node("mLayerHeroList", mPool); }

void HeroLotteryPoolView::OnCLickedHelpItem() {
    // The page's own help goes before that of its kind; 0 or less means that the page has none.
    UIManager::ShowNoticeAlert(GetLotteryRule(*mPage), Lang::GetString(Lang::DropRates),
                               std::to_string(mPage->FaqId > 0 ? mPage->FaqId : mPage->Kind.FaqId));
}

// The first match wins, so the switches override the event's text, and that overrides the kind's.
// An honor pool whose own switch is off gets the kind's rule, even when the display switch is on.
std::string HeroLotteryPoolView::GetLotteryRule(const HeroActivityObj& page) {
    using enum EnumHeroRecruitType;
    const ItemSwitchModel& switches = Recruiting::Switches();
    if (page.Is(Common) && switches.HeroRecruitDisplaySwitch) return Lang::GetString("cn_hero_recruit");
    if (page.Is(Honor) && switches.HeroHonorOneSwitch)
        return Lang::GetString(switches.HeroRecruitDisplaySwitch ? "cn_hero_honor_recruit_tip"
                                                                 : "hero_honor_recruit_tip");
    if (page.Is(Christmas2019)) {
        if (Tuning().Switch.ClientSwitches.AnniversaryCn) return Lang::GetString("anniversay_recruitment_4_cn");
        // The event reads the same key from its own texts. When it isn't running, the key is
        // looked up in the common texts below.
        if (const auto event = GetActivity<LinkRecruit::ActivityLinkRecruitActivity>())
            return event->Info.GetLangString(page.Kind.Rule);
    }
    // Tests the first character: an empty key means no rule, but the pointer itself must not be
    // null.
    return *page.Kind.Rule ? Lang::GetString(page.Kind.Rule) : "";
}

std::string HeroLotteryPoolView::GenerateLotteryRule(const HeroActivityObj& page) {
    // Hero 12 with 3 stars at level 1 becomes 1203001. The parts stay apart while levels are below
    // 1000 and stars below 100.
    const auto ofHero = [](const HeroCardInfo& hero) { return hero.Id * 100000 + hero.Star() * 1000 + hero.Level(); };
    const auto ofPiece = [](const HeroPieceCardInfo& piece) {
        // Twenty pieces of id 7 become 720, so the same piece in another amount has a rate of its
        // own.
        return piece.Id * 100 + static_cast<int32_t>(piece.Count.Value());
    };
    const bool hasSecondNote = !page.Is(EnumHeroRecruitType::Common) && !page.Kind.IsOfEvent();
    return Format(
        "\n{0}{1}\n{2}\n{3}\n", JapanLanguage::japan5, hasSecondNote ? JapanLanguage::japan6 : "",
        StateOdds(page, page.GenerateLotteryHeroPiecePool(), ofPiece, JapanLanguage::japan55, JapanLanguage::japan53),
        StateOdds(page, page.GeneraterLotteryHeroPool(), ofHero, JapanLanguage::japan54, JapanLanguage::japan52));
}

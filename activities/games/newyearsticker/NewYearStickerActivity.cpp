/*
 * Keeps the state of the sticker event: the stickers owned, the patterns they complete, a store
 * and a market between players. Config tables fill the book first; TakeBook then lays the server's
 * patterns, counts and rewards over it and tells the red dot and the views. The market works on
 * the activity's own stickers, so its deals also refresh the dot. The last function turns a
 * sticker in any reward record into an item to show, and adds it to the book when the player won
 * it.
 */
#include "activities/games/newyearsticker/NewYearStickerActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearsticker/NewYearStickerView.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/GoldCheck.h"

namespace NewYearStickers {

ACTIVITY_MAKER(NewYearStickerActivity, NewYearStickerView)

// ---- the market ----

namespace {

// Fits the shared PlayerMarket to this event: what is traded, how prices and refusals are worded,
// and how a search is written into a command.
class StickerMarket : public PlayerMarket {
public:
    // The base is constructed before mEvent is set. The names can be handed to it because they are
    // static and do not wait for this object.
    explicit StickerMarket(NewYearStickerActivity& event) : PlayerMarket(event, names), mEvent(event) {}
    ItemPresenterInfoList Things() const override { return {mEvent.Stickers.begin(), mEvent.Stickers.end()}; }
    bool IsReached(const Limit& limit) const override {
        return limit.Most > 0 && PlayerMarket::IsReached(limit);  // 0: no limit
    }

    std::string QuestionToBuy(int32_t price) const override {
        // "Buy this sticker for {0} {1}{0:|s}?"
        return mEvent.NewFunction() ? Lang::GetString("shelves_buy_christmas2020", price, Currency().Name)
                                    : Lang::GetString("shelves_buy", price);
    }
    // Without NewFunction prices are in gold, so the gold check is called for its offer of the
    // shop and its result is dropped. Otherwise an alert names the missing currency and lists the
    // ways to earn it, if the server sent such numbers.
    void OfferCurrency(int32_t price) const override {
        if (!mEvent.NewFunction()) return void(HasGoldOrOffersShop(price));
        // "You don't have enough of these: {0}."
        UIManager::CreateConfirmAlert(Lang::GetString(166150, Currency().Name) + mEvent.WaysToGetCoins());
    }
    void TellNotBought(const SFSObject& refusal) const override {
        constexpr const char* hasToWait = "E40044";  // "You can buy from this seller in {0} {0:day|days}."
        const std::string code = refusal.EnsureGetUtfString("errorCode"), text = Lang::TextOrKey(code);
        // This refusal alone has a number to fill in, the days still to wait, and gets an alert to
        // confirm. Other refusals pass as a toast.
        if (code == hasToWait)
            UIManager::CreateConfirmAlert(Format(text, refusal.EnsureGetUtfString("need_days")));
        else
            UIManager::CreateToast(text);
    }
    void SetCount(ItemPresenterInfo& thing, int32_t count) const override {
        PlayerMarket::SetCount(thing, count);
        // The cast is unchecked and relies on Things offering nothing but the event's stickers.
        // Each count the market sets marks the sticker as new, whether it rose or fell.
        static_cast<NewYearStickerInfo&>(thing).IsNew = true;
    }

private:
    // The first five are commands to the server, the others keys of texts.
    static constexpr Names names = {.Info = "new.year.stickers.exchange.info",
                                    .Buy = "new.year.stickers.buy.goods",
                                    .ShelvesOn = "new.year.stickers.shelves.on",
                                    .ShelvesOff = "new.year.stickers.shelves.off",
                                    .Unlock = "new.year.stickers.shelves.unlock",
                                    .ChooseToFind = "shelves_screen_title",
                                    .ChooseToSell = "shelves_sell_title",
                                    .AskToSell = "shelves_sell_confirm",
                                    .AskToTakeOff = "shelves_off",
                                    .MostPurchases = "new_strickers_2020_shelf_buy",
                                    .MostSales = "new_strickers_2020_shelf_sell",
                                    .Bought = "161417",  // "The sticker is yours."
                                    .PutOn = "TradingLine_Upload",
                                    .TakenOff = "TradingLine_Goods_Off"};

    // The page is sent with each query and at most one filter beside it. A search for sticker 12
    // on page 2 sends page 2 and item_id "12", as text; a query with none of these filters sends
    // the page alone.
    void WriteQuery(Command& command, const Query& query) const override {
        command.PutInt("page", query.Page);
        if (query.By == Filter::Alliance) command.PutBool("al", true);
        if (query.By == Filter::Thing) command.PutUtfString("item_id", std::to_string(query.ThingId));
        if (query.By == Filter::Price) command.PutBool("sort", true);
    }
    void WriteId(Command& command, const char* key, const std::string& id) const override {
        command.PutUtfString(key, id);
    }
    bool OmitsNone() const override { return true; }

    // A plain reference, as the activity holds the market in its Market member. The market must
    // not be used after the activity is gone.
    const NewYearStickerActivity& mEvent;
};

}  // namespace

// PlainIcon keeps the name from the config, while the icon set below may be replaced by a
// festival's in InitStickers.
NewYearStickerInfo::NewYearStickerInfo(const StickerConfigLine& row, int64_t count)
    : PlainIcon(row.Icon), Pos(row.Pos) {
    Id = row.Id;
    Category = EnumItemPresenterCategory::NewYearSticker;
    RewardType = EnumRewardType::R_NewYearSticker;
    SetName(Lang::GetString(row.Name));
    SetDesc(Lang::GetString("new_year_sticker_desc"));
    SetIcon(PlainIcon);
    Count.SetValue(count);
}

// The activity is still being constructed when it passes itself on, so the market may store the
// reference here but must not read the stickers yet.
NewYearStickerActivity::NewYearStickerActivity(const ActivityContext& context)
    : GameActivity(context), Market(Make<StickerMarket>(*this)) {}

// ---- the book ----

namespace {

// The formula lists places in the book: "3,7,12" gives the places 3, 7 and 12. The pieces are
// views into the formula and become numbers at once, so the temporary text that TakeRecipes passes
// lives long enough.
Ref<NewaYearStickerRecipeInfo> MakeRecipe(int32_t id, std::string_view formula, std::string logo) {
    const auto recipe = Make<NewaYearStickerRecipeInfo>();
    recipe->Id = id;
    for (const std::string_view place : Split(formula, ',')) recipe->Formula.push_back(NumberOrZero(place));
    recipe->ActiveLogo = std::move(logo);
    return recipe;
}

}  // namespace

// Runs with each parse of the event's data. The stickers are made once, which keeps their counts
// and the references others hold, but the skin's icons are applied each time.
void NewYearStickerActivity::InitStickers() {
    if (Stickers.empty()) {
        for (const StickerConfigLine& row : StickerConfig::DataList())
            Stickers.push_back(Make<NewYearStickerInfo>(row, 0));
        // Stable, so stickers with the same Pos keep the order of the table.
        std::ranges::stable_sort(Stickers, {}, [](const auto& sticker) { return sticker->Pos; });
    }
    // The skin's icon is looked up by PlainIcon and not by the current icon, which may already be
    // a skin's from an earlier run.
    if (Info.Skin == SkinActivityInfoV2::HasSkin)
        for (const auto& sticker : Stickers) sticker->SetIcon(Info.GetString(sticker->PlainIcon));
}

void NewYearStickerActivity::InitRecipes() {
    // Leaves patterns alone that are already there, so a later parse does not put the config's in
    // place of the server's.
    if (!Recipes.empty()) return;
    for (const RecipeConfigLine& row : RecipeConfig::DataList())
        Recipes.push_back(MakeRecipe(row.Id, row.Formula, row.ActiveLogo()));
}

// A pattern with a place that has no sticker is never full.
bool NewYearStickerActivity::IsRecipeEnough(const NewaYearStickerRecipeInfo& recipe) const {
    // Each place needs a sticker with that Pos and a count above 0. For places 3 and 7, five
    // copies of the sticker at 3 do not make up for a missing 7. A place listed twice is met by a
    // single copy.
    return std::ranges::all_of(recipe.Formula, [this](int32_t place) {
        return std::ranges::any_of(
            Stickers, [&](const auto& sticker) { return sticker->Pos == place && sticker->Count.Value() > 0; });
    });
}

bool NewYearStickerActivity::IsBookFull() const {
    // The empty check is needed because all_of is true for an empty list, which would make a book
    // without stickers count as full.
    return !Stickers.empty() &&
           std::ranges::all_of(Stickers, [](const auto& sticker) { return sticker->Count.Value() > 0; });
}

int32_t NewYearStickerActivity::RecipeRedPoint() const {
    return static_cast<int32_t>(std::ranges::count_if(Recipes, [this](const auto& each) { return CanClaim(*each); }));
}

// Adds to what is owned, unlike TakeStickers, which sets totals. An id that is not in the book
// changes nothing and gives null.
Ptr<NewYearStickerInfo> NewYearStickerActivity::AddStickerCount(int32_t itemId, int64_t count) {
    const auto sticker = std::ranges::find(Stickers, itemId, &ItemPresenterInfo::Id);
    if (sticker == Stickers.end()) return nullptr;
    (*sticker)->Count.SetValue((*sticker)->Count.Value() + count);
    RefreshRedPoint();
    return *sticker;
}

// Makes a separate sticker with its own count and leaves the book untouched. An id without a
// config row gives null.
Ref<NewYearStickerInfo> NewYearStickerActivity::CreateStickerCount(int32_t itemId, int64_t count) {
    const auto row = StickerConfig::GetDataById(itemId);
    return row ? Make<NewYearStickerInfo>(*row, count) : nullptr;
}

// Serves both the entries with counts and those of opened patterns. Rewards in the entry are what
// marks a pattern as opened; an entry without them leaves that mark as it was.
void NewYearStickerActivity::UpdateRecipe(const SFSObject& data) {
    for (const auto& recipe : Recipes) {
        if (recipe->Id != data.EnsureGetInt("id")) continue;
        data.Take("rc", recipe->Count);
        if (const SFSArray rewards = data.GetSFSArray("rewards")) {
            recipe->RecipeIsOpend = true;
            recipe->RewardList = RewardItemFactory::Parse2RewardList(rewards);
        }
    }
}

// The order matters: TakeRecipes replaces the pattern objects, so it must run before the
// UpdateRecipe calls, whose counts and rewards would otherwise be lost. The red dot and the views
// come last, when patterns and stickers fit together. A part that holds patterns, final rewards or
// stickers may be left out of the reply, and the old ones then stay.
void NewYearStickerActivity::TakeBook(const SFSObject& data) {
    if (!data) return;
    data.Read("left_num", LeftRewardTimes);
    if (const SFSArray config = data.GetSFSArray("recipe_config")) TakeRecipes(config);
    if (NewFunction()) {
        data.Take("frc", FinalRewardCount);
        for (const SFSObject& each : data.GetSFSArray("recipe_num").Objects()) UpdateRecipe(each);
    }
    TakeNumbersForRules(data);
    if (const SFSArray rewards = data.GetSFSArray("final_rewards"))
        BigRewardList = RewardItemFactory::Parse2RewardList(rewards);
    if (const SFSArray owned = data.GetSFSArray("stickers")) TakeStickers(owned);
    for (const SFSObject& each : data.GetSFSArray("open_recipe").Objects()) UpdateRecipe(each);
    RefreshRedPoint();
    RefreshData.OnNext();
}

// Starts from new objects, so counts, rewards and opened marks of the old patterns are gone until
// UpdateRecipe fills them in.
void NewYearStickerActivity::TakeRecipes(const SFSArray& config) {
    mHasServerRecipes = true;
    Recipes.clear();
    for (const SFSObject& row : config.Objects()) {
        std::string logo = row.EnsureGetUtfString("al");
        std::ranges::replace(logo, 'b', '\n');  // the server sends "b" where a row ends
        Recipes.push_back(MakeRecipe(row.EnsureGetInt("id"), row.EnsureGetUtfString("f"), std::move(logo)));
    }
    std::ranges::stable_sort(Recipes, {}, [](const auto& recipe) { return recipe->Id; });
}

// A key that is not sent keeps the earlier number. One that was never sent stays without a value,
// and its line is left out of the rules; a 0 that was sent does get its line.
void NewYearStickerActivity::TakeNumbersForRules(const SFSObject& data) {
    const auto takeIfSent = [&](const char* key, std::optional<int32_t>& number) {
        if (data.ContainsKey(key)) number = data.EnsureGetInt(key);
    };
    takeIfSent("erc", mMostFromMonsters);
    takeIfSent("msrc", mMostFromTraining);
    takeIfSent("npcrc", mMostFromBattles);
    takeIfSent("msp", mCoinsForTraining);
    takeIfSent("npcp", mCoinsForBattle);
}

void NewYearStickerActivity::TakeStickers(const SFSArray& owned) {
    // The list is taken as the whole collection: a sticker missing from it is no longer owned. If
    // an id comes twice, the last count holds.
    for (const auto& sticker : Stickers) sticker->Count.SetValue(0);
    for (const SFSObject& each : owned.Objects()) {
        const auto sticker = std::ranges::find(Stickers, each.EnsureGetInt("item_id"), &ItemPresenterInfo::Id);
        if (sticker != Stickers.end()) (*sticker)->Count.SetValue(each.EnsureGetInt("item_count"));
    }
}

void NewYearStickerActivity::SendStickersBbookInfoCommand() {
    Request("new.year.stickers.book.info")
        .PutBool("includeConfig", !mHasServerRecipes)
        .Loading()
        .Send({this, &NewYearStickerActivity::TakeBook});
}

void NewYearStickerActivity::SendRewardCommand(const std::string& id, bool isFinal) {
    // The reply carries the new state of the book under "refresh", so a claim updates counts and
    // dot by the same path as a full request. Without that part TakeBook does nothing.
    const auto onClaimed = [this](const SFSObject& reply) { TakeBook(reply.GetSFSObject("refresh")); };
    Request("new.year.stickers.recipe.reward")
        .PutUtfString("id", id)
        .PutBool("final", isFinal)
        .Waiting()
        .Send(Rewarding("rewards", {this, onClaimed}));
}

void NewYearStickerActivity::SendStickerRecipeRewardCommand(int32_t recipeId) {
    SendRewardCommand(std::to_string(recipeId), /*isFinal=*/false);
}
void NewYearStickerActivity::SendFinalRewardCommand() { SendRewardCommand("", /*isFinal=*/true); }

// ---- the store ----

Ptr<ItemInfo> NewYearStickerActivity::ExchangeItem() const {
    // Null without NewFunction, so callers must check the result, as GetTipStr does.
    return NewFunction() ? Bag().EnsureGetItemById(mExchangeItemId) : nullptr;
}

void NewYearStickerActivity::CmdGetPanelData() {
    const auto onGoods = [this](const SFSObject& reply) {
        if (reply.ContainsKey("c_s"))
            ActivityChristmasStoreCellModel::AddStoreCell(reply, "c_s", /*storeType=*/0, mExchangeItemId, StoreModels);
        // Sent even when the reply had no goods, so that the views redraw in either case.
        StoreChanged.OnNext();
    };
    Request("new.year.stickers.store.panel.get").Loading().Send({this, onGoods});
}

void NewYearStickerActivity::CmdBuy(const ActivityChristmasStoreCellModel& goods, int32_t count,
                                    Callback<bool> callback) {
    // The callback is captured by copy because the reply comes after CmdBuy has returned.
    const auto onBought = [this, callback](const SFSObject& reply) {
        // The bag and the goods are updated before the views are told, so that they redraw with
        // the new amounts. The caller hears last.
        if (const SFSObject item = reply.GetSFSObject("item")) Bag().HandleUpdateResAndItem(item);
        if (reply.ContainsKey("s"))
            ActivityChristmasStoreCellModel::AddStoreCell(reply, "s", /*storeType=*/0, mExchangeItemId, StoreModels);
        StoreChanged.OnNext();
        callback(true);
    };
    Request("new.year.stickers.store.buy")
        .PutInt("t", goods.StoreType)
        .PutUtfString("id", goods.ConfigId)
        .PutInt("c", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(callback))
        .Send(Rewarding("rwd", {this, onBought}, EnumRewardAlertType::None));
}

// ---- its life ----

void NewYearStickerActivity::OnCreate() {
    GameActivity::OnCreate();
    // Deals change the number of his stickers, and so which patterns are full.
    Market->Changed.Subscribe({this, &NewYearStickerActivity::RefreshRedPoint}).AddTo(Disposables);
}

void NewYearStickerActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    // Read first, since the market pays with this item and the store passes the same id on with
    // its goods.
    mExchangeItemId = data.EnsureGetUtfStringAsInt("exchange_item_id", 0);
    Market->CurPayItemId = mExchangeItemId;
    InitStickers();
    InitRecipes();
}

void NewYearStickerActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    mHasServerRecipes = false;  // each login asks for the patterns anew
    // The book is not asked for at login while the player is in a cross-server state or the event
    // is not open.
    if (!User().IsInAnyCrossServerState() && State() == EnumActivityState::Open)
        SendStickersBbookInfoCommand();  // for the red dot
}

// Each line begins with its own line break, so the result can be put straight after another text.
// It is empty if the server sent neither number.
std::string NewYearStickerActivity::WaysToGetCoins() const {
    std::string ways;
    // "{0} for soldiers that you train."
    if (mCoinsForTraining) ways += "\n" + Lang::GetString("shelves_help_new_6", *mCoinsForTraining);
    // "{0} for each battle."
    if (mCoinsForBattle) ways += "\n" + Lang::GetString("shelves_help_new_7", *mCoinsForBattle);
    return ways;
}

std::string NewYearStickerActivity::GetTipStr() {
    std::string text = Info.GetLangString("shelves_help");
    if (!NewFunction()) return text;
    text += "\n\n" + Lang::GetString("shelves_help_new_1");  // "This is how you get more:"
    const auto addLine = [&](const char* key, const std::optional<int32_t>& number) {
        if (number) text += "\n" + Lang::GetString(key, *number);
    };
    addLine("shelves_help_new_2", mMostFromMonsters);  // "Monsters drop up to {0}..."
    addLine("shelves_help_new_3", mMostFromTraining);  // "Training soldiers brings up to..."
    addLine("shelves_help_new_4", mMostFromBattles);   // "Battles bring up to {0:N0}..."
    const Ptr<ItemInfo> coin = ExchangeItem();
    const std::string ways = WaysToGetCoins();
    // The heading with the coin's name appears just when there is a coin and at least one way to
    // earn it. The ways bring their own line breaks and so stand below it.
    if (coin && !ways.empty()) text += "\n" + Lang::GetString("shelves_help_new_5", coin->Name()) + ways;  // "{0}:"
    return text;
}

}  // namespace NewYearStickers

// Stickers that he gets himself are also added to the book. The result has the number won, not what he owns.
RewardItemFactory::Reward RewardItemFactory::CreateRewardNewYearStickerInfo(const SFSObject& record,
                                                                            bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    const int32_t id = value.EnsureGetInt("itemId");
    const int64_t count = value.EnsureGetLong("rewardAdd");
    // Null for an id without a config row; the book is then left alone too.
    const auto won = NewYearStickers::NewYearStickerActivity::CreateStickerCount(id, count);
    const auto event = GetActivity<NewYearStickers::NewYearStickerActivity>();
    // With 3 owned and 2 won, the book goes to 5 while the returned sticker shows 2. For a reward
    // that is merely displayed, isMyGotReward is false and the book does not change.
    if (won && event && isMyGotReward)
        if (const auto ownSticker = event->AddStickerCount(id, count))
            won->SetIcon(ownSticker->Icon());  // a festival's, if there is one
    return won;
}

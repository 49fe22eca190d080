/*
 * Feeds the stock model from the server and offers the player ways to get what he lacks. The login
 * data and replies replace the whole stock through Parse, while pushes change only the kinds that
 * they name. ResDataController changes amounts on the client alone and asks before gold is spent
 * on missing resources. Both controllers work on the one Model of their parent system.
 */
#include "city/resources/ResourceSystem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookViews.h"
#include "player/models/GoldConvertions.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

// Returns false only if there is no data at all; OnInitialize then falls back on whether the
// system was initialized before. If just "resource" is missing, the stock stays as it is and the
// result is still true.
bool ResourceInfoDataHandler::ParsePushInit(const SFSObject* data) {
    if (!data) return false;
    UpdateResourceBySfs(data->GetSFSObject("resource"));
    // Read separately because Parse doesn't know this kind. Without the arena's object the coins
    // keep their value.
    if (const SFSObject arena = data->GetSFSObject("sand_arena"))
        mParentSystem.Model.SetResPropertyByType(EnumWorldResourceType::SandCoin, arena.EnsureGetLong("sa_coin"));
    return true;
}

void ResourceInfoDataHandler::UpdateResourceBySfs(const SFSObject& resources) { mParentSystem.Model.Parse(resources); }

void ResourceInfoDataHandler::AddPushCommandHandler() {
    Ptr<NetSystem> net = Systems().Net();
    // Without a connection object no handler is added.
    if (!net) return;
    // Live servers may send either; ours sends the first for the arena's coins, too.
    for (const char* push : {"push.city.refresh", "push.sand.coin"})
        net->SFS().AddPushCommandHandler(push, {this, &ResourceInfoDataHandler::OnPush}).AddTo(Disposables());
}

void ResourceInfoDataHandler::OnPush(const SFSObject& data) { mParentSystem.Model.SyncResourceFromSfsObject(data); }

void ResDataController::IncreaseOrReduceResource(const ResourceAmounts& deltas) {
    ResourceInfoModel& model = mParentSystem.Model;
    // Deltas apply one after the other, and each result is held at 0 or above. If a kind is listed
    // twice the order matters: a stock of 5 with -8 and then +3 ends at 3, not 0.
    for (const auto& [type, delta] : deltas)
        model.SetResPropertyByType(type, std::max<int64_t>(model.GetCurResourceByType(type) + delta, 0));
}

void ResDataController::IncreaseOrReduce4Resource(int64_t wood, int64_t stone, int64_t iron, int64_t food) {
    using enum EnumWorldResourceType;
    IncreaseOrReduceResource({{Wood, wood}, {Stone, stone}, {Iron, iron}, {Food, food}});
}

// Nothing is paid or added to the stock here; confirming only runs the action.
void ResDataController::BuyResourceAndDoAction(const ResourceAmounts& lackResources, const std::string& content,
                                               Callback<int32_t> action, const std::string& buttonText) {
    auto dialog = UIManager::CreateCustomAlert<ConfirmDialog>()->Content;
    int32_t goldNeeded = 0;
    for (const auto& [type, amount] : lackResources) {
        // Each kind is converted by itself and the prices are summed. The dialog gets the same
        // amounts, so the rows and the price belong together.
        goldNeeded += Systems().Player()->ResToGoldConvertion.getResGlodByType(type, amount);
        dialog->AddResource(type, amount);
    }
    // The price is captured by value because the player answers after this function has returned.
    // The action thus gets the price computed when the dialog was opened.
    dialog->ShowView(content, buttonText.empty() ? Lang::GetString(Lang::Buy) : buttonText,
                     [action, goldNeeded] { action(goldNeeded); });
}

// Elsewhere a lack of gold leads to the gold shop (HasGoldOrOffersShop), here to the packs for floors. At present no
// caller gets here.
void ResDataController::AlertLackGoldDialog() {
    // "Not enough gold"
    UIManager::CreateCustomConfirmAlert(Lang::GetString("E100001"), [] {
        PackOffers::Show(EnumIAPResType::FloorUnlock);
    })->SetClickBGClose();
}

// Model is declared before the two controllers and so exists before they are made.
ResourceSystem::ResourceSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mDataHandler(AddController<ResourceInfoDataHandler>(this)),
      mController(AddController<ResDataController>(this)) {}

void ResourceSystem::UpdateResource(const SFSObject& reply) { Model.Parse(reply.GetSFSObject("resource")); }

// Picks the place where a kind can be had: collection views for the BigBook kinds, packs for sky
// points, and for the rest the view for using items from the bag.
void ResourceSystem::ShowBuyResourcesView(EnumWorldResourceType type) {
    using enum EnumWorldResourceType;
    switch (type) {
        case BigBook_Hero: return BigBookCollectView::Open(EnumBigBookResType::Hero);
        case BigBook_Robot: return BigBookCollectView::Open(EnumBigBookResType::Robot);
        case BigBook_Air: return BigBookCollectView::Open(EnumBigBookResType::Air);
        case BigBook_Skin: return BigBookCollectView::Open(EnumBigBookResType::Skin);
        case SkyPoint:
            // The upgrade row hides its button in this case, but other callers can still get here,
            // so the player is told.
            if (!PackOffers::AreOffered())
                ToastOf(Lang::CantBeHad);
            else
                PackOffers::Show(EnumIAPResType::SkyPoint);
            return;
        default: Systems().Item()->ShowUseResToolView(BagItemMgr::GetEnumResItemTypeByWorldResource(type));
    }
}

#include "player/decorations/LordIndividuationCtrl.h"

#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

void LordIndividuationModel::ParseFrom(const SFSObject& data) {
    data.Read("image_id", CfgId).Read("active", Active).Read("end_time", EndTime);
    UnlockItemId = ParseNumbers(data.EnsureGetUtfString("unlock_item"));
    UnlockItemNum = ParseNumbers(data.EnsureGetUtfString("count"));
    if (EndTime > 0) EndTime /= 1000;
}

bool LordIndividuationModel::Have() const { return EndTime < 0 || EndTime > TimeHelper::GetWorldTimestampInSec(); }

void LordIndividuationCtrl::ParseInit(const SFSObject& data) {
    data.Take("image_array", mImages).Take("default_image", DefultIndividuationId);
    std::erase_if(mImages, [](const auto& image) { return !RoleimageConfig::GetDataById(image->CfgId); });
}

void LordIndividuationCtrl::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.lord.image.update", {this, &LordIndividuationCtrl::OnImageUpdate})
        .AddTo(Disposables());
}

// A new image is worn at once.
void LordIndividuationCtrl::OnImageUpdate(const SFSObject& data) {
    const int32_t id = data.EnsureGetInt("image_id");
    if (Ptr<LordIndividuationModel> image = GetItemByCfgId(id)) image->ParseFrom(data);
    OnWorn(id);
}

void LordIndividuationCtrl::OnWorn(int32_t id) {
    SetCurActiveId(id);
    mParentSystem.PlayerInfo.RoleImage.SetValue(GetCurActiveId());
    RefreshLordIndividuation.OnNext();
}

const RefList<LordIndividuationModel>& LordIndividuationCtrl::GetDataList() {
    SetCurActiveId(GetCurActiveId());
    return mImages;
}

int32_t LordIndividuationCtrl::GetCurActiveId() const {
    const auto worn = std::ranges::find_if(mImages, [](const auto& image) { return image->Active && image->Have(); });
    return worn == mImages.end() ? DefultIndividuationId : (*worn)->CfgId;
}

void LordIndividuationCtrl::SetCurActiveId(int32_t activeId) {
    for (const Ref<LordIndividuationModel>& image : mImages) image->Active = image->CfgId == activeId;
}

Ptr<LordIndividuationModel> LordIndividuationCtrl::GetItemByCfgId(int32_t cfgId) const {
    const auto found = std::ranges::find(mImages, cfgId, &LordIndividuationModel::CfgId);
    return found == mImages.end() ? nullptr : found->Raw();
}

void LordIndividuationCtrl::ActiveIndividuation(int32_t id) {
    const auto onReply = [this, id](const SFSObject&) { OnWorn(id); };
    Command("lord.image.choose").PutInt("image_id", id).Waiting().Send({this, onReply});
}

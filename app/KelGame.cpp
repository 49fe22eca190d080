#include "app/KelGame.h"

#include "app/ContentTypes.h"
#include "app/SystemRegistration.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "config/ConfigDb.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/object/Stage.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/QNLogger.h"
#include "net/NetConfig.h"

namespace {
Slot<Ref<KelGame>> instance;
}

Ptr<KelGame> KelGame::Instance() { return instance.IsFilled() ? instance.Get() : nullptr; }

Ptr<KelGame> KelGame::Start() {
    Node::Create("KelGame")->Add<KelGame>();
    return Instance();
}

bool HasSystems() { return KelGame::Instance().WasSet() && KelGame::Instance()->systems.WasSet(); }
KelSystemManager& Systems() { return *KelGame::Instance()->systems; }

void KelGame::OnInitInstance() {
    instance.Get() = this;
    QNLogger::InitDebug();
    Device::Facts().packageId = "com.qor.kel";
    AppBase::OnInitInstance();
    AddContentTypes();
    Stage::Keep(GetNode());
    Agent::Init(GetNode());
    ConfigDb::Reset([](const std::string& table) {
        return ResourceLoader::OpenInternalResourceStream(LocalSpecialDirectorySpec::ConfigFolder +
                                                          ("ConfigDb/" + table + ".cfg"));
    });
    NetConfig::Instance().InitializeOnLoad();
    systems = Make<KelSystemManager>(RegisteredSystems());
    systems->LazyInit();
}

void KelGame::OnFrame(float) {
    if (systems) systems->Update();
    DownloadService::Update();
}

void KelGame::OnLateFrame(float) {
    if (systems) systems->LateUpdate();
}

void KelGame::OnFixedFrame(float) {
    if (systems) systems->FixedUpdate();
}

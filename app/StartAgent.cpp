#include "app/StartAgent.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "foundation/basic/Agent.h"

void StartAgent(Ptr<Node> root) {
    static Slot<DisposableAsset<Template>> held;
    DisposableAsset<Template>& window = *held;  // filled before the loader's slot, and so emptied after it at shutdown
    window = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("uicommon/prefab/uiwindow"), "");
    Agent::Init(root, window.LoomEngineAsset());
}

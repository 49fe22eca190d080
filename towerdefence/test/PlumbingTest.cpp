/*
 * Exercises the layers beneath the battle against fakes in memory: a pipe takes the place of the
 * socket, a lambda that of the web server, and a small node tree that of the update window. A test
 * sets up its fake or its files first, pumps the code with Update, Frames or Run, and then
 * compares bytes, files or states. The byte line's opener and the web server are static hooks
 * whose lambdas refer to locals of the test, so a test that sets one takes it out again at its
 * end.
 */
#include "devserver/PlayTest.h"
#include "engine/assets/Template.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"
#include "towerdefence/game/net/Messages.h"
#include "towerdefence/game/net/NetworkManager.h"
#include "towerdefence/game/net/Pools.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/game/update/BackUpdateManager.h"
#include "towerdefence/game/update/MonoTool.h"
#include "towerdefence/game/update/UpdateManager.h"
#include "towerdefence/game/update/ZipHelper.h"
#include "towerdefence/windows/SpareBindings.h"

namespace TD {
namespace {

using namespace std::string_literals;
using TowerPlumbingTest = PlayTest;

// The opener keeps one end of the pipe for the test and hands the other to the network. Whatever
// arrive() sends is handled before it returns, because it runs an Update itself.
TEST_F(TowerPlumbingTest, PacketsTravelInPiecesAndAreReadWithinTheirLength) {
    std::unique_ptr<ByteLine> server;
    ByteLines::SetOpener([&](const std::string&, int) {
        auto ends = ByteLines::Pipe();
        server = std::move(ends.first);
        return std::move(ends.second);
    });
    std::vector<int32_t> states;
    std::vector<std::string> names;
    RenderAPI::GRenderEvent().OnNetStateChanged.AddListener([&](int32_t state) { states.push_back(state); });
    NetworkManager::Init();
    NetworkManager::StartNetwork();
    PacketHandlerManagerHF::Register(7, [&](WfPacket& packet) {
        t_PlayerInfoData player;
        player.DeSerialize(packet);
        names.push_back(player.m_name + std::to_string(player.m_score));
    });
    Net& net = *NetworkManager::TcpNet();
    const auto arrive = [&](const std::string& bytes) {
        server->Send(bytes);
        NetworkManager::Update();
    };
    net.Connect("lobby", 1);
    arrive("");
    Request_HeartEnable enable;
    enable.m_Enable = 1;
    NetworkManager::SendPacket(enable, EM_CS_HeartEnable);
    // Two bytes of length (0x000c = 12, the header counted in), the id ending at byte 5 (0x03f6 =
    // 1014), two zeros, then the field as a big-endian 1. The s suffix matters: without it the
    // string would end at its first zero byte.
    EXPECT_EQ(server->Receive(), "\0\x0c\0\0\x03\xf6\0\0\0\0\0\1"s);

    t_PlayerInfoData player;
    player.m_name = "塔防";
    player.m_score = -5;
    WfPacket packet = player.ToPacket(7);
    packet.SetHeadLength();
    const std::string bytes = packet.GetReadBytes();
    // 8 bytes of header, 6 for two characters of three UTF-8 bytes each, and 28 for the rest of
    // the player's data: 42 in all.
    EXPECT_EQ(bytes.size(), 8u + 28 + 6);
    // The first piece of 3 bytes ends inside the header and the next, up to byte 12, inside the
    // body. The remaining 30 come with three more packets stuck to them.
    arrive(bytes.substr(0, 3));
    arrive(bytes.substr(3, 9));
    ExpectError("ends before its fields");
    // The second packet with id 7 is a bare header of 8 bytes. Reading a player from it must fail
    // at its own end instead of eating into the packet behind it, so two names are noted from
    // three packets of that id.
    arrive(bytes.substr(12) + "\0\x08\0\0\0\2\0\0"s + "\0\x08\0\0\0\7\0\0"s + bytes);
    EXPECT_EQ(names, std::vector(2, "塔防-5"s));
    EXPECT_TRUE(net.PopHeart() && !net.PopHeart());
    EXPECT_EQ(states, (std::vector<int32_t>{Net::PostConnecting, Net::Connected}));

    ExpectError("too long");
    // The header announces 0x2001 = 8193 bytes though 8 have come. The announced length alone is
    // enough to end the connection.
    arrive("\x20\x01\0\0\0\7\0\0"s);
    EXPECT_FALSE(net.IsNetRun());
    ByteLines::SetOpener(nullptr);
}

TEST_F(TowerPlumbingTest, ARepairCopiesAndPatchesAndTheRestComesInTheBackground) {
    const std::string home = MonoTool::GetPersistentPath(), package = Files::DataFolder() + "/package/";
    const std::string late = MonoTool::BackDownloadFlag + "/late"s;
    const std::string version = "appversion,1\nserverconfig_url,http://patch/version\npatch_url,http://patch\n";
    Files::Write(package + "versionconfig.json", version);
    Files::Write(package + "shipped", "old");
    Files::Write(home + "damaged", "?");
    const std::map<std::string, std::string> served{
        {"http://patch/version", version + "resversion,2\n"},
        {"http://patch/2/filelist.json", "shipped,a,1048576\n" + late + ",b,1\n"},
        {"http://patch/2/shipped", "new"},
        {"http://patch/2/" + late, "late"}};
    int failures = 4;  // the fifth try is the last
    SetWebServer([&](const std::shared_ptr<WebTransfer>& transfer) {
        const std::string& url = transfer->request.url;
        // Unknown addresses fail without touching the counter. For "shipped" it reads 4, 3, 2, 1
        // on the failing tries and 0 on the fifth, which succeeds.
        const bool fails = !served.contains(url) || (url.ends_with("shipped") && failures-- > 0);
        transfer->reply = {fails ? 404 : 200, "", fails ? "" : served.at(url)};
        transfer->done = true;
    });

    const Ref<Node> window = Node::Create("update"), game = Node::Create("game");
    const auto part = [&](const std::string& path) {
        Ptr<Node> node = window;
        // The steps are views into full, so it's declared in the loop's head, where it outlives
        // them.
        for (const std::string full = "WindowContent/" + path; std::string_view step : Split(full, '/'))
            node = node->Find(step) ? node->Find(step) : Ptr<Node>(Node::CreateRect(std::string(step), node));
        return node;
    };
    for (const char* path :
         {"info", "dialog/title", "dialog/content", "dialog/buttons/btn0/Text", "dialog/buttons/btn1/Text"})
        part(path)->Add<Text>();
    for (const char* path : {"fix/btnfix", "dialog/buttons/btn0", "dialog/buttons/btn1"}) part(path)->Add<Button>();
    part("ProgressBar")->Add<Slider>();
    const auto click = [&](const char* path) {
        part(path)->Get<Button>()->OnPointerClick(nullptr);
        Run(1.5);
    };
    game->SetActive(false);
    const Ref<UpdateManager> update = window->Add<UpdateManager>();
    update->m_Window = window;
    update->m_GameMain = game;
    update->m_PackagePath = package;
    update->m_OpenUpdate = true;
    update->m_CopyDatas = {{"versionconfig.json", 1}, {"shipped", 1}};
    Frames(3);

    // "Repair", "Yes", "Go on"
    for (const char* button : {"fix/btnfix", "dialog/buttons/btn0", "dialog/buttons/btn0"}) click(button);
    // 1048576 bytes are one MB. He hasn't agreed to the download yet, so the lines below find the
    // package's old copy at home and the damaged file gone.
    EXPECT_EQ(part("info")->Get<Text>()->GetText(), "An update of about 1.0000 MB is ready.");
    EXPECT_EQ(Files::Read(home + "shipped"), "old");
    EXPECT_FALSE(Files::Exists(home + "damaged") || game->IsActive());
    click("dialog/buttons/btn0");
    Run(1);
    EXPECT_EQ(Files::Read(home + "shipped"), "new");
    // The updater has removed itself and woken the game, while the file under the background flag
    // is still to come.
    EXPECT_TRUE(game->IsActive() && !update && !Files::Exists(home + late));
    BackUpdateManager::StartBackDownload();
    Frames(3);
    EXPECT_EQ(Files::Read(home + late), "late");
    SetWebServer(nullptr);
}

TEST_F(TowerPlumbingTest, NothingIsCopiedOutOfItsFolder) {
    const Ref<UpdateManager> update = Node::Create("update")->Add<UpdateManager>();
    update->m_PackagePath = Files::DataFolder() + "/package/files/";
    update->m_CopyDatas = {{"../stranger", 1}};
    // The file does exist at the place that "../stranger" leads to, so the copy can't fail merely
    // for want of a source.
    Files::Write(Files::DataFolder() + "/package/stranger", "?");
    Frames(3);
    update->ChangeState(UpdateState::Start);
    Frames(10);
    EXPECT_EQ(update->GetState(), UpdateState::WaitExitGame);
    EXPECT_FALSE(Files::Exists(MonoTool::GetPersistentPath() + "../stranger"));
    ExpectError("may not be copied");
}

TEST_F(TowerPlumbingTest, AnArchiveOpensWithItsPasswordAndOnlyIntoItsFolder) {
    const std::string root = Files::DataFolder(), out = root + "/out";
    Files::Write(root + "/maps/aa/deep", std::string(5000, 'x'));
    Files::Write(root + "/maps/top", "new");
    Files::Write(out + "/top", "old");
    ZipHelper::CompressDirectory(root + "/maps", root, " ", "secret");
    ZipHelper::UnCompressFile(root + "/maps.zip", out, "guess", true);
    EXPECT_FALSE(Files::Exists(out + "/aa/deep"));
    ZipHelper::UnCompressFile(root + "/maps.zip", out, "secret", false);
    EXPECT_EQ(Files::Read(out + "/aa/deep"), std::string(5000, 'x'));
    // Holds for both attempts: the wrong password came with overwriting allowed, the right one
    // with it forbidden.
    EXPECT_EQ(Files::Read(out + "/top"), "old");

    std::string evil = *ZipHelper::CompressDirectoryBytes(root + "/maps");
    // "aa/" and "..\" are both three bytes long, so the lengths and offsets recorded in the
    // archive stay right. The loop is needed because a zip holds an entry's name twice, beside its
    // data and in the directory at its end.
    for (size_t at; (at = evil.find("aa/deep")) != evil.npos;) evil.replace(at, 3, "..\\");
    Files::Write(root + "/evil.zip", evil);
    ZipHelper::UnCompressFile(root + "/evil.zip", out, "", true);
    EXPECT_FALSE(Files::Exists(root + "/deep"));
    EXPECT_EQ(Files::Read(out + "/top"), "new");
}

TEST_F(TowerPlumbingTest, SmallParts) {
    ArrayPool<char> pool(8192, 1);
    std::vector<char> first = pool.Rent(100);
    const char* memory = first.data();
    // Lengths are rounded up to a power of two. With one array kept for each size, the next
    // request for 100 gets 256 while the 128 is out, and 8193, above the limit, gets exactly its
    // length.
    EXPECT_EQ(first.size(), 128u);
    EXPECT_EQ(pool.Rent(100).size(), 256u);
    EXPECT_EQ(pool.Rent(8193).size(), 8193u);
    EXPECT_THROW(pool.Return(std::vector<char>(100), false), std::invalid_argument);
    pool.Return(std::move(first), true);
    EXPECT_EQ(pool.Rent(65).data(), memory);

    const Ref<Node> ring = Template::FromText(
                               "ring {\"size\": [400, 400]}\n"
                               "    + UICircleLayoutGroup {\"childAnchor\": \"MiddleCenter\"}\n"
                               "    a {\"size\": [9, 9]}\n    b {\"size\": [9, 9]}\n"
                               "    m_btnGet {\"size\": [9, 9]}\n        + LUIButton\n")
                               ->Clone();
    Layout::Rebuild(ring);
    EXPECT_NEAR(ring->Child(0)->AnchoredPosition().x, 116.7, 0.1);
    int clicks = 0;
    const v_battle_award_wnd view(ring);
    view.m_btnGet->Clicked.AddListener([&] { ++clicks; });
    // A click falls in each of eight frames and two count, since the button ignores those that
    // follow too soon.
    for (int frame = 0; frame < 8; ++frame, Frame()) view.m_btnGet->OnPointerClick(nullptr);
    EXPECT_EQ(clicks, 2);

    // 1.25 is exact in binary, so this is a true tie, and it must not become 1.3.
    EXPECT_EQ(Tool::ConvertFloatString(1.25f, 1), "1.2");
    ExpectError("is not a number");
    // Parsing ends at the empty part and keeps the numbers before it.
    EXPECT_EQ(Tool::ParseInts("1,,2", ','), std::vector{1});
}

}  // namespace
}  // namespace TD

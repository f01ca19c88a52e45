using System.Net;
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Movra.Protocol;

namespace Movra.Server.Tests;

public class LoginTests
{
    [Fact]
    public async Task A_client_signs_in_and_finds_its_player_again_after_a_restart()
    {
        var file = Path.Combine(Path.GetTempPath(), $"movra-{Guid.NewGuid():N}.db");
        try
        {
            string uidk;
            await using (var server = await LoopbackServer.StartAsync(
                new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, DatabaseFile = file }))
            {
                using var client = await TestClient.SignIn(server);
                var player = await client.CallOk("IndexAction.run", ("lord", "1001"));
                uidk = (string)player["lord"]!["uidk"]!;
                await client.CallOk("CombienAction.run");

                using var socket = await client.OpenSocket();
                Assert.Equal(1011, (await TestClient.Request(
                    socket, 1010,
                    $$"""{"uidk":"{{uidk}}","z":"1","k":"1","a":"","ticket":"{{client.Ticket}}"}""")).Number);
                var pong = await TestClient.Request(socket, 1001, """{"ct":"1700000000123","p":0,"sceneId":10003}""");
                Assert.Equal((1002, """{"ct":"1700000000123"}"""), (pong.Number, pong.Text));
            }
            await using (var server = await LoopbackServer.StartAsync(
                new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, DatabaseFile = file }))
            {
                using var client = await TestClient.SignIn(server);
                Assert.Equal(uidk, (string?)(await client.CallOk("IndexAction.run"))["uidk"]);
                using var other = await TestClient.SignIn(server, "device-2");
                Assert.NotEqual(uidk, (string?)(await other.CallOk("IndexAction.run"))["uidk"]);
            }
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public async Task Nobody_can_access_another_players_data()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = new TestClient(server);
        Assert.Equal("err_login", (string?)(await client.Call("IndexAction.run"))["msg"]);
        client.Token = "guessed";
        Assert.Equal("err_login", (string?)(await client.Call("IndexAction.run"))["msg"]);

        Assert.Equal("ok", (string?)(await client.LogIn("anna", "kestrum", "secret"))["msg"]);
        var uidk = (string)(await client.CallOk("IndexAction.run"))["uidk"]!;
        using var thief = await TestClient.SignIn(server, "thief");
        var refusal = await thief.LogIn("anna", "kestrum", "guess");
        Assert.Equal(("account_binding_tips14", 1), ((string?)refusal["msg"], (int?)refusal["msgPop"]));

        using var socket = await thief.OpenSocket();
        Assert.Equal(1013,
            (await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{thief.Ticket}}"}""")).Number);

        var oldToken = client.Token;
        await client.LogIn("anna", "kestrum", "secret");
        await client.LogIn("anna", "kestrum", "secret");
        client.Token = oldToken;
        Assert.Equal("err_code_3", (string?)(await client.Call("IndexAction.run"))["msg"]);
    }

    [Fact]
    public async Task Messages_in_the_world_channel_reach_everyone_who_is_signed_in()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var anna = await TestClient.SignIn(server, "anna");
        using var ben = await TestClient.SignIn(server, "ben");
        using var annaSocket = await SignIn(anna);
        using var benSocket = await SignIn(ben);
        using var stranger = await ben.OpenSocket();
        await stranger.SendAsync(SocketFrame.Encode(1020, """{"tp":1,"content":"let me in"}"""),
            WebSocketMessageType.Binary, true,
            CancellationToken.None);
        foreach (var received in new[]
        {
            await TestClient.Request(benSocket, 1020, """{"tp":1,"content":"Hello {e5}"}"""),
            await TestClient.ReadNext(annaSocket),
        })
            Assert.Equal((1021, "Hello {e5}"),
                (received.Number, (string?)JsonNode.Parse(received.Text)!["chatData"]![0]!["content"]));
        // The server removes line breaks, so that one message can't push all others off the screen.
        var tallMessage = new JsonObject
        {
            ["tp"] = 1, ["content"] = $"a{new string('\n', 99)}b",
            ["json"] = """{"chatType":"propose","OffspringName":"a\n\n\nb"}""",
        };
        Assert.DoesNotContain(@"\n", (await TestClient.Request(benSocket, 1020, tallMessage.ToJsonString())).Text);

        static async Task<ClientWebSocket> SignIn(TestClient client)
        {
            var socket = await client.OpenSocket();
            var uidk = (await client.CallOk("IndexAction.run"))["uidk"];
            Assert.Equal(1011,
                (await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{client.Ticket}}"}"""))
                    .Number);
            return socket;
        }
    }

    [Fact]
    public async Task The_account_platform_registers_and_signs_in()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = new TestClient(server);
        var registration = await client.CallOk("pelmoUserMgr/register", ("username", "anna"), ("password", "pw"),
            ("login_mode", "jpx"));
        Assert.Equal((string?)registration["userID"],
            (string?)(await client.CallOk("pelmoUserMgr/login", ("username", "anna"), ("password", "pw")))["userID"]);
        var guest = await client.CallOk("pelmoUserMgr/register", ("username", ""), ("password", ""),
            ("login_mode", "guest"));
        await client.CallOk("pelmoUserMgr/login", ("username", guest["username"]!), ("password", guest["password"]!));
        foreach (var (username, password, action) in new[]
        {
            ("anna", "other", "login"), ("nobody", "pw", "login"), ("anna", "other", "register"),
            ("a b", "pw", "register"),
        })
            Assert.NotEqual("ok",
                (string?)(await client.Call($"pelmoUserMgr/{action}", ("username", username),
                    ("password", password)))["msg"]);
    }

    [Fact]
    public async Task Account_requests_can_be_repeated_if_the_reply_was_lost()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = await TestClient.SignIn(server);
        var code = "";
        foreach (var (action, fields) in new[]
        {
            ("register", "password=one"), ("changePassword", "old_password=one&new_password=two"),
            ("securityCode", "password=two"), ("resetPassword", "new_password=three&security_code="),
            ("bindPelmoAccount", "password=three&userID=device-1"),
        })
        {
            var form = TestGame.Fields($"username=ada&{fields}{(fields.EndsWith('=') ? code : "")}");
            await client.CallOk("pelmoUserMgr/" + action, form);
            code = (string?)(await client.CallOk("pelmoUserMgr/" + action, form))["security_code"] ?? code;
        }
        foreach (var (action, fields) in new[]
        {
            ("register", "password=two"), ("changePassword", "old_password=one&new_password=two"),
            ("resetPassword", $"new_password=two&security_code={code}"),
            ("bindPelmoAccount", "password=two&userID=device-1"),
        })
            Assert.NotEqual("ok", (string?)(await client.Call(
                "pelmoUserMgr/" + action, TestGame.Fields("username=ada&" + fields)))["msg"]);
    }

    [Theory]
    [InlineData(true, "GU", 2, true)]
    [InlineData(false, "GU", 0, false)]
    [InlineData(true, "GU", 3, false)]
    [InlineData(true, "kestrum", 0, false)]
    public async Task Only_a_guests_lord_can_be_claimed_by_its_description_if_that_is_allowed(
        bool isAllowed, string loginKind, int wrongGuesses, bool isClaimed)
    {
        var folder = Directory.CreateTempSubdirectory("movra-");
        try
        {
            var downloads = folder.CreateSubdirectory("download").FullName;
            foreach (var entry in Directory.GetFileSystemEntries(TestGame.DownloadFolder)
                .Where(entry => Path.GetFileName(entry) != "server.json"))
                File.CreateSymbolicLink(Path.Combine(downloads, Path.GetFileName(entry)), entry);
            File.CreateSymbolicLink(Path.Combine(folder.FullName, "server"),
                Path.Combine(TestGame.DownloadFolder, "..", "server"));
            File.WriteAllText(Path.Combine(downloads, "server.json"),
                new JsonObject { ["show_pelmo_bind_account"] = isAllowed }.ToJsonString());
            await using var server = await LoopbackServer.StartAsync(new LoopbackOptions { ContentFolder = downloads });
            using var client = new TestClient(server);
            await client.LogIn("anna", loginKind);
            for (var i = 0; i < wrongGuesses; i++)
                Assert.Equal("s_lord_not_found", (string?)(await Claim(7 + i))["msg"]);

            var reply = await Claim(0);

            Assert.Equal(isClaimed ? "ok" : "s_lord_not_found", (string?)reply["msg"]);
            if (isClaimed)
            {
                Assert.Equal("ok", (string?)(await Claim(0))["msg"]);
                await client.LogIn((string)reply["info"]!["userID"]!, "pelmo");
                Assert.Equal("Lord1", (string?)(await client.CallOk("IndexAction.run"))["name"]);
            }

            Task<JsonNode> Claim(int exp) =>
                client.Call("/pelmoUserMgr/checkBindPelmoAccount",
                    TestGame.Fields($"id=1&name=Lord1&level=1&exp={exp}&username=ada&password=secret"));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_guest_is_not_locked_out_by_a_password_that_was_left_on_the_device()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = new TestClient(server);
        await client.LogIn("device", "GU", "of a phone account");
        Assert.Equal("ok", (string?)(await client.LogIn("device"))["msg"]);
    }

    [Fact]
    public async Task The_connection_check_needs_no_login_but_everything_else_does()
    {
        await using var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder });
        using var client = new TestClient(server);
        using var socket = await client.OpenSocket((string)server.Configuration["socket_server_url"]!);
        await socket.SendAsync(SocketFrame.Encode(1001, "{}"), WebSocketMessageType.Binary, true,
            CancellationToken.None);
        Assert.Equal(2, (await TestClient.Request(socket, 1, "{}")).Number);
        Assert.Equal("ok", await client.Http.GetStringAsync("speedtest.php?ct=1"));
    }

    [Fact]
    public async Task Only_files_in_the_download_folder_can_be_downloaded()
    {
        var folder = Directory.CreateTempSubdirectory("movra-");
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "secret.txt"), "secret");
            var content = folder.CreateSubdirectory("download");
            content.CreateSubdirectory("0.1.4");
            File.WriteAllText(Path.Combine(content.FullName, "0.1.4", "notice.txt"), "---English\nHello");
            File.WriteAllText(Path.Combine(content.FullName, "0.1.4", "server.json"),
                """{"login_platform":"kestrum","down_url":"http://elsewhere"}""");
            await using var server = await LoopbackServer.StartAsync(
                new LoopbackOptions { ContentFolder = content.FullName });
            using var client = new TestClient(server);
            var root = (string)server.Configuration["server_update_url"]!;
            Assert.Equal("---English\nHello", await client.Http.GetStringAsync($"{root}/0.1.4/notice.txt?n=1"));
            var configuration = await client.Http.GetStringAsync($"{root}/0.1.4/server.json?n=1");
            Assert.Contains("kestrum", configuration);
            Assert.DoesNotContain("elsewhere", configuration);
            foreach (var path in new[] { "..%2fsecret.txt", "0.1.4/missing.json" })
                Assert.Equal(HttpStatusCode.NotFound, (await client.Http.GetAsync($"{root}/{path}")).StatusCode);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}

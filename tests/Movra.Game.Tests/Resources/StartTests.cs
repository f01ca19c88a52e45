using System.Text;
using System.Text.Json.Nodes;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Resources;

/// <summary>Tests the client's start, from its launch to the login, with a real server.</summary>
public class StartTests : HostTest
{
    /// <summary>
    /// The configuration of a client that ships without tables and texts, and has to download them all.
    /// </summary>
    private const string EmptyClientConfiguration = """{"channel":"movra"}""";

    private readonly DownloadServer _server = new();

    private static bool IsStarted => ResourceManager.m_state == ResourceManager.STATE.STARTED;

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
        GC.SuppressFinalize(this);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(EmptyClientConfiguration)]
    public void Client_starts_and_reaches_the_login(string? clientConfiguration)
    {
        _server.UseForNextLaunch(clientConfiguration);
        _server.ChangeFiles("notice.txt", static _ => """
            {"channel":"movra","status":"ok"}
            ---English
            Welcome to Movra
            """u8.ToArray());
        GlobalManager.Launch();
        var progressValues = new List<float>();

        WaitFor(() =>
        {
            progressValues.Add(ResourceManager.progress);
            return IsStarted;
        });

        Assert.Equal(progressValues.Order(), progressValues);
        Assert.Equal(1, ResourceManager.progress);
        Assert.Equal(_server.Address.ToString(), ResourceManager.serverUrl);
        Assert.Equal("Welcome to Movra", ResourceManager.notice.GetString("title"));
        Assert.Equal(clientConfiguration != null, AssetBundleManager.instance.GetAssetBundle("script") != null);
        Assert.Equal(518400, ConfigManager.misc.GetInt("relogin_threshold"));
        Assert.Equal("Try again", Localization.Get("s_retry"));
        Assert.DoesNotContain(Logged, line => line.Kind >= LogSeverity.Error);
    }

    [Theory]
    [InlineData("*_update.json", "half", "parse file error: ")]
    [InlineData("*_update.json", "page", "parse file error: ")]
    [InlineData("*_update.json", "none", "download file error: ")]
    [InlineData("*_bundle.json", "half", "parse file error: ")]
    [InlineData("*_bundle.json", "none", "2download file error: ")]
    [InlineData("script*.zip", "half", "download script error: ")]
    [InlineData("script*.zip", "none", "download script error: ")]
    [InlineData("English*.zip", "half", "download file error: ")]
    [InlineData("English*.zip", "bit", "download file error: ")]
    [InlineData("*", "no server", "download file error: ")]
    public void Failed_start_is_reported_and_can_be_retried(string filePattern, string fault, string error)
    {
        _server.UseForNextLaunch(EmptyClientConfiguration);
        if (fault == "no server")
            _server.Stop();
        else
            _server.ChangeFiles(filePattern, bytes => fault switch
            {
                "half" => bytes[..(bytes.Length / 2)],
                "bit" => [.. bytes[..5000], (byte)(bytes[5000] ^ 1), .. bytes[5001..]],
                "page" => Encoding.UTF8.GetBytes("""{"login":"please"}"""),
                _ => null,
            });
        GlobalManager.Launch();

        WaitFor(() => UIMgr.instance.IsUIActive("MessageBox"));

        Assert.StartsWith(error, ResourceManager.m_loading_error);
        _server.Restore();
        _server.Stop();
        _server.Start();
        Click("MessageBox", "btnList/0");
        WaitFor(() => IsStarted);
        Assert.Equal(518400, ConfigManager.misc.GetInt("relogin_threshold"));
    }

    [Theory]
    [InlineData("notice.txt")]
    [InlineData("server.json")]
    public void Client_starts_without_optional_files(string filePattern)
    {
        _server.UseForNextLaunch();
        _server.ChangeFiles(filePattern, static bytes => bytes[..(bytes.Length / 3)]);
        GlobalManager.Launch();

        WaitFor(() => IsStarted);
    }

    [Fact]
    public void Texts_that_an_older_server_lacks_come_from_the_program()
    {
        _server.UseForNextLaunch(EmptyClientConfiguration);
        _server.ChangeFiles(
            "English*.zip", static _ => Archive.Zip(("English.json", """{"s_retry":"Once more"}"""u8.ToArray())));
        GlobalManager.Launch();

        WaitFor(() => IsStarted);

        Assert.Equal(("Once more", "OK"), (Localization.Get("s_retry"), Localization.Get("s_ok")));
    }

    [Fact]
    public void Start_waits_until_there_is_a_network()
    {
        var checks = 0;
        _server.UseForNextLaunch();
        (DeviceInfo.Current.HasLocalServer, DeviceInfo.Current.HasNetwork) = (false, () => ++checks > 3);
        GlobalManager.Launch();

        WaitFor(() => IsStarted);
    }

    [Fact]
    public void Start_falls_back_to_another_download_server()
    {
        _server.UseForNextLaunch(
            serverConfiguration: $$"""{"down_url":["http://127.0.0.1:1","{{_server.Address}}download"],"login_platform":"mobile"}""");
        GlobalManager.Launch();

        WaitFor(() => IsStarted);

        Assert.StartsWith(_server.Address.ToString(), ResourceManager.bundleDownRootUrl);
        Assert.Equal("", ResourceManager.m_loading_error);
    }

    [Fact]
    public void Restart_loads_tables_that_have_changed_on_the_server()
    {
        _server.UseForNextLaunch();
        GlobalManager.Launch();
        WaitFor(() => IsStarted);
        Assert.Equal(518400, ConfigManager.misc.GetInt("relogin_threshold"));
        foreach (var seconds in new[] { 20, 30 })
        {
            var tables = Archive.Zip(("misc.json", Encoding.UTF8.GetBytes($$"""{"relogin_threshold":{{seconds}}}""")));
            _server.ChangeFiles("script*.zip", _ => tables);
            _server.ChangeFiles("*_bundle.json", manifest =>
            {
                var manifestTree = JsonNode.Parse(manifest)!;
                manifestTree["bundles"]!["script"]!["hash"] = $"{seconds}";
                return Encoding.UTF8.GetBytes(manifestTree.ToJsonString());
            });

            GlobalManager.instance.GotoState("Update", restartState: true, new JsonTree());
            WaitFor(() => !IsStarted);
            WaitFor(() => IsStarted);

            Assert.Equal(seconds, ConfigManager.misc.GetInt("relogin_threshold"));
        }
    }

    [Fact]
    public void Player_chooses_the_region_and_how_to_sign_in()
    {
        _server.UseForNextLaunch(serverConfiguration: $$"""
            {"down_url":"{{_server.Address}}download","regions":{"movra":[{"name":"west","mark":1},
                {"name":"east","mark":2,"login_platform_list":[{"type":"phone","name":"Phone"},{"type":"mobile","name":"Guest"}]}]} }
            """);
        GlobalManager.Launch();

        Click("RegionSelectUI", "region_list/1");
        Click("RegionSelectUI", "select");
        Click("SelectLoginPlatformUI", "list/1");
        WaitFor(() => IsStarted);

        Assert.Equal(2, ResourceManager.serverConfig.GetInt("mark"));
        Assert.Equal("mobile", ResourceManager.serverConfig.GetString("login_platform"));
    }

    private void Click(string screen, string path)
    {
        SceneObject? target = null;
        WaitFor(() =>
            (target = Host.Scenes.Find("/Desktop/" + screen)?.FindDeep(path))?.GetComponent<EventListener>()
                ?.Click != null);
        target!.Need<EventListener>().Click!(target);
    }

    /// <summary>Runs frames until the condition is met. Fails after 20 seconds.</summary>
    private void WaitFor(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Host.RunFrame(0.02f);
        return condition();
    }, 20_000), "it didn't happen in time:\n" + string.Join("\n", Logged.TakeLast(20).Select(line => line.Text)));
}

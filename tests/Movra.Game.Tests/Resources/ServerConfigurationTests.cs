namespace Movra.Game.Tests.Resources;

public class ServerConfigurationTests : GameTest
{
    private const string RegionConfiguration = """
        {"server_url":"http://all/","secret_key":"hush","regions":{"movra":[
            {"name":"west","server_url":"http://west/"},
            {"name":"east","filter":{"lang":["Korean"]}},
            {"name":"lab","test_region":true}],
          "solo":[{"name":"only","login":{"guest":true}}],"none":[]}}
        """;

    [Theory]
    [InlineData("movra", 0, "west")]
    [InlineData("movra", 1, "west,east,lab")]
    [InlineData("solo", 0, "only")]
    [InlineData("none", 0, "")]
    [InlineData("other", 1, "")]
    public void Player_chooses_from_the_regions_for_this_device(string channel, int testDevice, string regions)
    {
        PlayerPrefsManager.SetInt("test_device", testDevice);
        ApplyConfiguration(RegionConfiguration, channel);

        Assert.Equal(regions,
            string.Join(",", ResourceManager.GetRegionServerList().Select(region => region.GetString("name"))));
        Assert.Equal(channel == "solo", ResourceManager.serverConfig.GetBool("login.guest"));
        Assert.Equal(channel == "movra" ? "lab" : "", ResourceManager.GetTestServer().GetString("name"));
    }

    [Fact]
    public void Chosen_region_overrides_the_configuration_and_no_secret_is_logged()
    {
        ApplyConfiguration(RegionConfiguration, "movra");
        ResourceManager.SetCurrentServerConfig(ResourceManager.GetRegionServerList()[0]);

        Assert.Equal("http://west/", ResourceManager.serverUrl);
        Assert.Equal("hush", ResourceManager.serverConfig.GetString("secret_key"));
        Assert.DoesNotContain(Logged, line => line.Text.Contains("hush"));
    }

    [Fact]
    public void Next_login_uses_the_URLs_of_a_newly_chosen_region()
    {
        ApplyConfiguration(RegionConfiguration, "movra");
        ResourceManager.SetServerUrl(
            JsonTree.Parse("""{"http_server_url":["http://play/"],"ws_server_url":["ws://play/"]}""")!);
        ResourceManager.ResetUrl();
        Assert.Equal("http://all/", ResourceManager.serverUrl);

        ResourceManager.SetCurrentServerConfig(ResourceManager.GetRegionServerList()[0]);
        ResourceManager.ResetUrl();
        Assert.Equal("http://west/", ResourceManager.serverUrl);
    }

    [Theory]
    [InlineData("""{"down_url":["http://one","http://two"]}""", "http://one/StandaloneWindows64/bundles")]
    [InlineData("""{"down_url":"http://one"}""", "http://one/StandaloneWindows64/bundles")]
    public void Bundles_come_from_the_first_download_server(string configuration, string expectedUrl)
    {
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(configuration)!);

        Assert.Equal(expectedUrl, ResourceManager.bundleDownRootUrl);
    }

    [Theory]
    [InlineData("movra", "English", "Hello", "One\nTwo\n", "ok")]
    [InlineData("movra", "French", "Salut", null, "closed")]
    [InlineData("movra", "German", "", null, "closed")]
    [InlineData("other", "English", "Hello", "One\nTwo\n", "")]
    public void Notice_is_chosen_by_language_and_channel(
        string channel, string language, string title, string? content, string status)
    {
        string[] lines =
        [
            """{"channel":"movra","status":"closed"}""", """{"channel":"movra","status":"ok"}""", "for nobody",
            "---English", "Hello", "One", "{broken", "Two",
            "---French", """{"channel":"movra","status":"closed"}""", "Salut",
        ];
        ResourceManager.clientConfig = JsonTree.Create("channel", channel);
        LocalizationMgr.language = language;

        var notice = ResourceManager.ParseNotice([.. lines]);

        Assert.Equal(title, notice.GetString("notice.title"));
        Assert.Equal(content, notice.GetString("notice.content", null));
        Assert.Equal(status, notice.GetString("statusCfg.status"));
    }

    private static void ApplyConfiguration(string text, string channel)
    {
        var configuration = JsonTree.Parse(text)!;
        ResourceManager.ParseServerJson(configuration, channel);
        ResourceManager.SetCurrentServerConfig(configuration);
    }
}

/*
 * Runs ZubPropController against login data and against a local test server that hands out
 * portraits. The constructor puts the controller on one scene object with the event, property and
 * server list components, gives the property store the tree `_data`, and runs a frame before the
 * tests use them. Results are read back from `_data`, because the controller writes into the same
 * tree that the store holds. Map id and server settings are static, so Dispose puts them back for
 * the tests that follow.
 */
using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Web;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Data;

public class PlayerDataTests : GameTest
{
    /// <summary>
    /// The inputs of the login test: `k` 3 differs from `lord.k` 12, which makes the player
    /// cross-server, and `ice_last_time` 60 is a duration that login turns into a point in time.
    /// </summary>
    private readonly JsonTree _data = JsonTree.Parse("""
        {"uidk":"12_7","k":3,"lord":{"k":12,"uid":"7"},"a_power":900,"a_power_t":50,"mapId":2,"payment_first":{"ice_last_time":60},
         "serverInfo":{"server":[{"kid":5,"map_id":4}]}}
        """)!;

    private readonly ZubPropController _player;

    public PlayerDataTests()
    {
        var actor = new SceneObject("actor");
        actor.AddComponent<EventController>();
        actor.AddComponent<PropController>().m_jsonTree = _data;
        _player = actor.AddComponent<ZubPropController>();
        actor.AddComponent<ServerListController>();
        Host.RunFrame(0.02f);
    }

    public override void Dispose()
    {
        GlobalManager.MAP_ID = 1;
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.serverUrl = "";
        base.Dispose();
    }

    [Fact]
    public void Login_data_is_completed_in_place()
    {
        // With the clock held still, `now` is the same value that InitLoginProperty reads, so
        // exact sums such as now + 60 can be compared.
        using var clock = new ManualClock();
        var now = TimeMgr.instance.GetTimeStamp();

        _player.InitLoginProperty(_data);

        Assert.Equal(now + 60, _data.GetInt("payment_first.ice_last_time"));
        Assert.Equal((900, 50, 2, now),
            (_data.GetInt("last_energy"), _data.GetInt("last_energy_time"), GlobalManager.MAP_ID,
                TimeMgr.instance.LoginTime));
        Assert.True(_player.isCrossServer);
        // Setting `k` also looks up the server whose `kid` is 5 in `serverInfo` and takes its
        // `map_id`, so MAP_ID goes from 2 to 4.
        _player.k = 5;
        Assert.Equal((5, 4), (_data.GetInt("k"), GlobalManager.MAP_ID));
    }

    [Fact]
    public void Portraits_are_downloaded_and_uploaded()
    {
        using var server = new TestServer();
        // Latin-1 maps each byte to the character with the same number, so the binary image
        // survives being passed as a string.
        var png = Encoding.Latin1.GetString(new Bitmap(3, 2).ToPng());
        server.Reply = request =>
            TestServer.Ok(request.StartsWith("GET") ? png : """{"msg":"success","info":{"pic":1}}""");
        ResourceManager.SetServerUrl(JsonTree.Create(
            "http_server_url", new List<string> { $"http://{server.Address}/" },
            "pic_server_url", $"http://{server.Address}/heads/{{0}}.png"));
        var picture = new SceneObject("head").AddComponent<Picture>();
        JsonTree? uploadReply = null;

        _player.StartRoutine(_player.GetPlayerHead("12_7/../x", picture));
        _player.UploadHeadIcon([1, 2, 3], reply => uploadReply = reply);
        // Waits for both replies, but gives up after 6000 rounds of 10 ms, about a minute, so that
        // a lost reply fails the test instead of hanging it.
        for (var i = 0; i < 6000 && (picture.Texture == null || uploadReply is null); i++)
        {
            Host.RunFrame(0.001f);
            Thread.Sleep(10);
        }

        Assert.Equal((3, 2), (picture.Texture!.Width, picture.Texture.Height));
        Assert.Equal(1, uploadReply!.GetInt("pic"));
        // The slashes in the id have to arrive as %2F, otherwise "/../" would change the requested
        // path.
        Assert.Contains(server.Requests, r => r.StartsWith("GET /heads/12_7%2F..%2Fx.png?n="));
        Assert.Contains(server.Requests, r => r.StartsWith("POST /proxy.php?method=LordAction.uploadAvatar "));
    }

    [Fact]
    public void Reused_picture_never_shows_the_portrait_of_the_previous_lord()
    {
        using var server = new TestServer();
        using var canReply = new ManualResetEventSlim();
        server.Reply = _ =>
        {
            // Holds the replies back until the first picture has been reused, which makes its
            // portrait arrive too late.
            canReply.Wait();
            return TestServer.Ok(Encoding.Latin1.GetString(new Bitmap(3, 2).ToPng()));
        };
        ResourceManager.SetServerUrl(JsonTree.Create(
            "http_server_url", new List<string> { $"http://{server.Address}/" },
            "pic_server_url", $"http://{server.Address}/heads/{{0}}.png"));
        var (loadingPicture, loadedPicture) =
            (new SceneObject("row").AddComponent<Picture>(), new SceneObject("other").AddComponent<Picture>());
        var portraitSprite = MainActorController.GetHeadSpriteName2("H1");

        // Shows a portrait in both pictures, then reuses them for a lord who has the same hero but no portrait. The
        // first picture is reused while its portrait is still loading, the second one after its portrait has arrived.
        foreach (var picture in (Picture[])[loadingPicture, loadedPicture])
            _player.ShowPortrait(picture, portraitSprite, "12_8");
        _player.ShowPortrait(loadingPicture, portraitSprite, null);
        canReply.Set();
        for (var i = 0; i < 6000 && loadedPicture.Texture!.Width != 3; i++)
        {
            Host.RunFrame(0.001f);
            Thread.Sleep(10);
        }
        // Both textures are read before the second picture is reused, since that call replaces its
        // portrait.
        var (textureAfterLoading, loadedTexture) = (loadingPicture.Texture, loadedPicture.Texture);
        _player.ShowPortrait(loadedPicture, portraitSprite, null);

        Assert.Equal(3, loadedTexture!.Width);
        // The late portrait must not replace the hero sprite that the picture shows by now.
        Assert.Equal(AssetStore.Current.FindSprite(portraitSprite)!.Value.Atlas.Texture, textureAfterLoading);
        Assert.Equal(textureAfterLoading, loadedPicture.Texture);
    }
}

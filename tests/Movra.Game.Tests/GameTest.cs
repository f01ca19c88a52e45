using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests;

/// <summary>Base of tests that need the whole client: it has been started without a window.</summary>
public abstract class GameTest : HostTest
{
    protected GameTest()
    {
        AssetStore.Current.Mount(Files);
        Files.Add("config/misc.json", """{"relogin_threshold":12,"arena_max_battle_time":120}""");
        LocalizationMgr.language = LocalizationMgr.DEFAULT_LANGUAGE;
        GlobalManager.Launch();
        Game = GlobalManager.instance;
        // Its way to the login has tests of its own and would go on beside the others.
        Game.StopAllRoutines();
        Host.RunFrame(1 / 60f);
    }

    protected GlobalManager Game { get; }

    /// <summary>Content that the client finds before its own.</summary>
    protected MemorySource Files { get; } = new();

    /// <summary>Makes the main actor of a player with these data, as after a login.</summary>
    protected SceneObject CreatePlayer(JsonTree data)
    {
        // There is no server: what the player asks for at once would keep the screen locked until it fails, some time
        // later.
        GlobalManager.requestMgr.StopAllRoutines();
        var created = Game.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
        for (var i = 0; i < 60 && !created.isOver; i++)
            Host.RunFrame(1 / 60f);
        UINetworkLoading.Hide("");
        return created.Value!;
    }

    public override void Dispose()
    {
        // They outlive a host; other tests expect none.
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.InitServerUrl();
        UIMain.GoMainCity();
        GlobalManager.IS_ANCIENT = GlobalManager.SELF_IN_ANCIENT = false;
        WorldController.ChangeAncientWorldOrNormalWorld(false);
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}

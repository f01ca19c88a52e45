namespace Movra.Game;

/// <summary>The kingdom behind the screens of the start and the login. It goes with the next scene.</summary>
public static class TitleScenery
{
    private const string Scenery = "scenes/title";

    /// <summary>Puts it into a scene that has nothing to look at.</summary>
    public static void Show()
    {
        var scenes = GameHost.Current.Scenes;
        if (scenes.CurrentName is not ("start" or Scenes.Empty)
            || scenes.Find("/Title") != null
            || ResourceManager.Load<Template>(Scenery) is not { } template)
            return;
        EngineObject.Destroy(scenes.FindWithTag("MainCamera"));
        template.Instantiate().Name = "Title";
    }
}

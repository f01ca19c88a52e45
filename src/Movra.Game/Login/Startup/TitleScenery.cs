namespace Movra.Game;

/// <summary>The landscape behind the screens of the startup and the login. Loading the next scene removes it.</summary>
public static class TitleScenery
{
    private const string SceneryPath = "scenes/title";

    /// <summary>Adds the landscape to the start scene or the empty scene, unless it is there already.</summary>
    public static void Show()
    {
        var scenes = GameHost.Current.Scenes;
        if (scenes.CurrentName is not ("start" or Scenes.Empty)
            || scenes.Find("/Title") != null
            || ResourceManager.Load<Template>(SceneryPath) is not { } template)
            return;
        EngineObject.Destroy(scenes.FindWithTag("MainCamera"));
        template.Instantiate().Name = "Title";
    }
}

/*
 * Finds the objects and components of one widget in a single pass and keeps the references, so
 * that later reads need no search. OnStart has to run before a property is read, because until
 * then each one is null despite its non-nullable type. Paths start at the component's own object,
 * so a child that is renamed or moved in the template needs its path changed here too.
 */
namespace Movra.Game;

/// <summary>The children of the template "ScreenShotTemplate".</summary>
public sealed class SkinScreenShotTemplate : BaseSkin
{
    public SceneObject ui { get; private set; } = null!;
    public SceneObject FullScreenBG { get; private set; } = null!;
    public Sprite sp_FullScreenBG { get; private set; } = null!;
    public SceneObject BG { get; private set; } = null!;
    public Sprite sp_BG { get; private set; } = null!;
    public SceneObject WatchTowerBG { get; private set; } = null!;
    public Picture tex_WatchTowerBG { get; private set; } = null!;
    public SceneObject TitleBG { get; private set; } = null!;
    public SceneObject Close { get; private set; } = null!;
    public Sprite sp_Close { get; private set; } = null!;
    public SceneObject title { get; private set; } = null!;
    public Label label_title { get; private set; } = null!;
    public SceneObject line { get; private set; } = null!;
    public Sprite sp_line { get; private set; } = null!;
    public SceneObject CurEffect { get; private set; } = null!;
    public SceneObject Line1 { get; private set; } = null!;
    public Sprite sp_Line1 { get; private set; } = null!;
    public SceneObject EffectLabel { get; private set; } = null!;
    public Label label_EffectLabel { get; private set; } = null!;

    /// <summary>
    /// A failed lookup throws out of this method, so properties assigned before it are set and
    /// those after it stay null.
    /// </summary>
    public override void OnStart(XUIBehaviour component)
    {
        ui = Child(component, "ui");
        FullScreenBG = Child(component, "ui/FullScreenBG");
        // The component must sit on the object at the path itself; one on a descendant isn't found
        // and the lookup throws.
        sp_FullScreenBG = Child<Sprite>(component, "ui/FullScreenBG");
        BG = Child(component, "ui/BG");
        sp_BG = Child<Sprite>(component, "ui/BG");
        WatchTowerBG = Child(component, "ui/BG/WatchTowerBG");
        // This object is looked up as a Picture, unlike the Sprite backgrounds above.
        tex_WatchTowerBG = Child<Picture>(component, "ui/BG/WatchTowerBG");
        TitleBG = Child(component, "ui/TitleBG");
        Close = Child(component, "ui/TitleBG/Close");
        sp_Close = Child<Sprite>(component, "ui/TitleBG/Close");
        title = Child(component, "ui/TitleBG/title");
        label_title = Child<Label>(component, "ui/TitleBG/title");
        line = Child(component, "ui/TitleBG/line");
        sp_line = Child<Sprite>(component, "ui/TitleBG/line");
        CurEffect = Child(component, "ui/CurEffect");
        Line1 = Child(component, "ui/CurEffect/Line1");
        sp_Line1 = Child<Sprite>(component, "ui/CurEffect/Line1");
        EffectLabel = Child(component, "ui/CurEffect/EffectLabel");
        label_EffectLabel = Child<Label>(component, "ui/CurEffect/EffectLabel");
    }
}

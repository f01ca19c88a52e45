namespace Movra.Game;

/// <summary>A digit pad beside a number.</summary>
public class UINumInput : XUI
{
    /// <param name="callback">Hears the typed "num".</param>
    public static void Show(SceneObject target, UIEventCallback callback) =>
        UIMgr.instance.ShowUI("NumInputUI", JsonTree.Create("target", target, "cb", callback));
}

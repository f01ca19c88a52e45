namespace Movra.Game;

/// <summary>Lets the player choose a login platform in regions that have several.</summary>
public class UISelectLoginPlatform : XUI
{
    public UISelectLoginPlatform() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="cb">Called with the chosen platform as "login_platform".</param>
    public static void Show(UIEventCallback cb) =>
        UIMgr.instance.ShowUI("SelectLoginPlatformUI", JsonTree.Create("cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var cb = e.ps.GetUIEventCallback("cb");
        var platforms = ResourceManager.serverConfig.GetSubJsonTreeList("login_platform_list");
        var list = xWidget<XList>("list");
        list.Resize(platforms.Count);
        for (var i = 0; i < platforms.Count; i++)
        {
            var platform = platforms[i];
            list[i].Object.GetComponentInChildren<Label>().SetTextKey(platform.GetString("name"));
            list[i].Object.SetListener(() => cb?.Invoke(JsonTree.Create("login_platform", platform.GetString("type"))));
        }
    }

    /// <summary>Does nothing, because the player has to choose a platform.</summary>
    public override void OnEscape()
    {
    }
}

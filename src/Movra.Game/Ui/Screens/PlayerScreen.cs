namespace Movra.Game;

/// <summary>Base of screens that draw themselves from their arguments and from what the player has.</summary>
public abstract class PlayerScreen : ActorScreen
{
    protected static ZubCityController City => Player.GetZubCityController();

    protected static ZubItemController Items => Player.GetZubItemController();

    protected static ZubBuffController Buffs => Player.GetZubBuffController();

    protected static MainActorController Lord => Player.GetMainActorController();

    /// <summary>The arguments of the last showing.</summary>
    protected JsonTree Args { get; private set; } = JsonTree.Empty;

    protected string m_build_idu => Args.GetString("build_idu");

    /// <summary>The entry of the building that the screen was opened for.</summary>
    protected JsonTree Building => Store.GetSubJsonTree("maincity.building_list." + m_build_idu) ?? JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Args = e.ps;
        Draw();
    }

    protected static string Text(string key, params object[] values) =>
        values.Length == 0 ? Localization.Get(key) : string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);

    protected static void Tell(string message) => UIMgr.instance.ShowMessage(message);

    /// <summary>Has other screens draw themselves anew, where they are open.</summary>
    protected static void Refresh(params ReadOnlySpan<string> screens)
    {
        foreach (var screen in screens)
            UIMgr.instance.OnEvent(screen, screen == "UIMainUI" ? "UpdateQueueList" : "UpdateUI");
    }

    protected static void Spend(int diamonds, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc paid) =>
        Player.GetComponent<ZubShopController>()!.UseDiamond(diamonds, paid, null, purpose, true, true);

    /// <summary>Fills the screen as it is shown.</summary>
    protected abstract void Draw();

    /// <summary>Draws something anew in the frame after a path of the store has changed, while the screen is open.</summary>
    protected void Redraw(string path, Action draw) => Store.SetPropertyChangeEventListenerNextFrameOnce(path, draw.Method.Name, this, _ =>
    {
        if (IsActive())
            draw();
    });

    /// <summary>As <see cref="XUIBehaviour.xWidget{T}"/>, but rows and columns may lie between the steps of a path.</summary>
    protected T Part<T>(string path) where T : class =>
        (xSubObject(path) ?? path.Split('/').Aggregate(Object, static (scope, name) => scope.FindDeep(name)!)).GetComponentInChildren<T>()!;

    protected void Put(string label, object text) => Part<Label>(label).Text = Convert.ToString(text, CultureInfo.InvariantCulture)!;

    protected void Reveal(string name, bool isShown) => Object.Reveal(name, isShown);

    protected void OnTap(string button, Action handler) => xButton(button).SetListener(handler);

    /// <summary>A callback that is passed over once the screen has closed.</summary>
    protected UIEventCallback WhileOpen(UIEventCallback cb) => reply =>
    {
        if (this != null && IsActive())
            cb(reply);
    };

    protected void PointAt(string name, ArrowDirection direction) =>
        ArrowManager.ShowArrowAtObj(xSubObject(name), direction, "", 0, null);
}

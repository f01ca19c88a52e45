namespace Movra.Game;

/// <summary>
/// Base class of the screens that need a signed-in player. Darkens what is behind the screen, and has short names for
/// what most screens use. <see cref="ViewEx"/> has similar methods for rows and other objects.
/// </summary>
public abstract partial class ActorScreen : XUI
{
    protected const string BagPath = "bagView.item_list";
    protected const string BuildingsPath = "maincity.building_list";

    private const int Minute = 60;

    private Action? m_reload;

    protected ActorScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>
    /// Whether a player is signed in. This isn't the case when a screen closes because the player has signed out.
    /// </summary>
    protected static bool HasPlayer =>
        !GlobalManager.isQuitting && GlobalManager.main_actor is { IsBeingDestroyed: false, IsDestroyed: false };

    protected static PropController Store => Player.GetPropController();

    protected static MainActorController Lord => Player.GetMainActorController();

    /// <summary>Contains the position and the kingdom of the player's castle.</summary>
    protected static ZubPropController PlayerInfo => Player.GetZubPropController();

    protected static ZubCityController City => Player.GetZubCityController();

    protected static ZubItemController Items => Player.GetZubItemController();

    protected static HeroController Heroes => Player.GetHeroController();

    protected static ZubUnionController Union => Player.GetUnionController();

    protected static WorldController World => Player.GetWorldController();

    protected static ZubEmailController Mail => Player.Need<ZubEmailController>();

    protected static FeatureController Features => Player.GetFeatureController();

    /// <summary>Controls the badges of buttons (red points).</summary>
    protected static GuideController RedPoints => Player.GetGuideController();

    protected static JsonTree Rules => ConfigManager.Table("kelda_rule");

    protected static int Diamonds => Store.GetInt("user_info.score.D");

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>The arguments with which the screen was last shown.</summary>
    protected JsonTree Args { get; private set; } = JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Args = e.ps;
    }

    /// <summary>Returns whether a feature is unlocked. If not, shows the player what it requires.</summary>
    protected static bool CheckUnlocked(string feature)
    {
        var isUnlocked = IsUnlocked(feature);
        if (!isUnlocked)
            ShowMessage(Features.GetUnlockTip(feature));
        return isUnlocked;
    }

    protected static bool IsUnlocked(string feature) => Features.CheckFeatureIsUnlock(feature);

    /// <summary>Calls a handler for an event of the player, but only while the screen is open.</summary>
    protected void Listen(string eventName, Action handler) =>
        Player.GetEventController().SetEventListener(eventName, this, _ =>
        {
            if (IsActive())
                ZubBridge.WithBackgroundRequests(handler);
        });

    /// <summary>Redraws the open screen in the frame after a property at one of the paths has changed.</summary>
    protected void RedrawOn(Action draw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => RedrawSoon(draw));
    }

    /// <summary>
    /// Repeats a request every minute and after connection problems, until the screen closes. Used for data whose
    /// changes the server doesn't push.
    /// </summary>
    protected void Poll(Action sendRequest)
    {
        OnResync(sendRequest);
        TimerMgr.instance.SetDelayTimer(this, uiName + nameof(Poll), Minute, () =>
        {
            GlobalManager.requestMgr.WithSilentErrors(sendRequest);
            Poll(sendRequest);
        });
    }

    /// <summary>
    /// Sets the callback that reloads the open screen after connection problems, when changes pushed by the server may
    /// have been lost. Replaces the previous callback.
    /// </summary>
    protected void OnResync(Action reload)
    {
        m_reload = reload;
        Player.GetEventController().SetEventListener(ZubBridge.ResyncedAfterLoss, this, OnResynced);
    }

    private void OnResynced(XEvent e) =>
        ZubBridge.WithBackgroundRequests(() => GlobalManager.requestMgr.WithSilentErrors(m_reload!));

    protected void RedrawSoon(Action draw)
    {
        if (IsActive())
            NextFrameOnce(draw.Method.Name, _ =>
            {
                if (this != null && IsActive() && HasPlayer)
                    ZubBridge.WithBackgroundRequests(draw);
            });
    }

    /// <summary>
    /// Returns a callback that does nothing once the screen has closed, even if it has been opened again.
    /// </summary>
    protected XUIEventCallback WhileOpen(UIEventCallback cb)
    {
        var closed = TimesClosed;
        return new(this, reply =>
        {
            if (this != null && TimesClosed == closed)
                cb(reply);
        });
    }
}

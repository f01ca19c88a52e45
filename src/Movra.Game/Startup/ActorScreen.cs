namespace Movra.Game;

/// <summary>
/// Base of the screens that need a signed-in player. They darken what lies behind them. What all of them reach for and
/// do has its name here; <see cref="ViewEx"/> has the same words for rows and other objects.
/// </summary>
public abstract partial class ActorScreen : XUI
{
    protected const string BagPath = "bagView.item_list";
    protected const string BuildingsPath = "maincity.building_list";

    private const int Minute = 60;

    private Action? m_reread;

    protected ActorScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>A screen that was open when its player signed out closes after he has gone.</summary>
    protected static bool HasPlayer =>
        !GlobalManager.isQuitting && GlobalManager.main_actor is { IsDying: false, IsDestroyed: false };

    protected static PropController Store => Player.GetPropController();

    protected static MainActorController Lord => Player.GetMainActorController();

    /// <summary>The place of the player's castle on the map, and its kingdom.</summary>
    protected static ZubPropController PlayerInfo => Player.GetZubPropController();

    protected static ZubCityController City => Player.GetZubCityController();

    protected static ZubItemController Items => Player.GetZubItemController();

    protected static HeroController Heroes => Player.GetHeroController();

    protected static ZubUnionController Union => Player.GetUnionController();

    protected static WorldController World => Player.GetWorldController();

    protected static ZubEmailController Mail => Player.Need<ZubEmailController>();

    protected static FeatureController Features => Player.GetFeatureController();

    /// <summary>The red points.</summary>
    protected static GuideController RedPoints => Player.GetGuideController();

    protected static JsonTree Rules => ConfigManager.Table("kelda_rule");

    protected static int Diamonds => Store.GetInt("user_info.score.D");

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>The arguments of the last showing.</summary>
    protected JsonTree Args { get; private set; } = JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Args = e.ps;
    }

    /// <summary>Whether a feature is open; if not, the player is told what it still needs.</summary>
    protected static bool CheckUnlocked(string feature)
    {
        var isOpen = IsUnlocked(feature);
        if (!isOpen)
            ShowMessage(Features.GetUnlockTip(feature));
        return isOpen;
    }

    protected static bool IsUnlocked(string feature) => Features.CheckFeatureIsUnlock(feature);

    /// <summary>Hears an event of the player while the screen is open.</summary>
    protected void Listen(string eventName, Action handler) =>
        Player.GetEventController().SetEventListener(eventName, this, _ =>
        {
            if (IsActive())
                ZubBridge.WithBackgroundRequests(handler);
        });

    /// <summary>Draws anew in the frame after changes of the store, while the screen is open.</summary>
    protected void RedrawOn(Action draw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => RedrawSoon(draw));
    }

    /// <summary>
    /// Asks once a minute, and after trouble with the line, for what others change and nobody tells of, until the screen
    /// closes.
    /// </summary>
    protected void Poll(Action ask)
    {
        OnResync(ask);
        TimerMgr.instance.SetDelayTimer(this, uiName + nameof(Poll), Minute, () =>
        {
            GlobalManager.requestMgr.WithSilentErrors(ask);
            Poll(ask);
        });
    }

    /// <summary>
    /// Reads the open screen anew after trouble with the line, when the server may have done what nobody heard of. For a
    /// screen that shows more than follows from the store; the last call counts.
    /// </summary>
    protected void OnResync(Action reread)
    {
        m_reread = reread;
        Player.GetEventController().SetEventListener(ZubBridge.ResyncedAfterLoss, this, Reread);
    }

    private void Reread(XEvent e) =>
        ZubBridge.WithBackgroundRequests(() => GlobalManager.requestMgr.WithSilentErrors(m_reread!));

    protected void RedrawSoon(Action draw)
    {
        if (IsActive())
            NextFrameOnce(draw.Method.Name, _ =>
            {
                if (this != null && IsActive() && HasPlayer)
                    ZubBridge.WithBackgroundRequests(draw);
            });
    }

    /// <summary>A callback that is passed over once the screen has closed, even if it is open again.</summary>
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

namespace Movra.Game;

/// <summary>
/// Opens, stacks, caches and closes the screens. A screen is opened by name with its arguments:
/// <c>UIMgr.instance.ShowUI("BagUI", JsonTree.Create("type", 1))</c>. The screen reads them in
/// <see cref="XUI.OnShow"/>.
/// </summary>
public partial class UIMgr : XSmartBehaviour
{
    /// <summary>The size for which screens are designed.</summary>
    public static readonly Vector2 desktopSize = new(640, 1024);

    private const string KeyReceiverName = "msg_handler";

    /// <summary>Children of the UI root that aren't screens.</summary>
    private static readonly string[] s_nonScreenNames =
    [
        ArrowManager.GUIDE_NAME, "Camera", "gameBg", "forwardUI", "hudRoot", "Resources", "ScreenModalShade",
        "ScreenMask", "uiObjectPool",
    ];

    public static UIMgr instance { get; private set; } = null!;

    /// <summary>The parent of all screens.</summary>
    public static SceneObject desktopRoot => GlobalManager.uiRoot;

    /// <summary>
    /// Fires "ui_show.NAME" and "ui_restore.NAME" with a screen's arguments, and "ui_close.NAME". Listeners to the part
    /// before the dot receive the events of all screens.
    /// </summary>
    public EventController eventService { get; private set; } = null!;

    // Texts and images for dialogs with two buttons.
    public static List<string> S_BtnKeys_CANCLE_OK => [Localization.Get("word_cancel"), Localization.Get("word_ok")];

    public static List<string> S_BtnImgs_CANCLE_OK { get; } = ["btn_lvse", "btn_chengse"];

    public static List<string> S_BtnKeys_OK_CANCLE => [Localization.Get("word_ok"), Localization.Get("word_cancel")];

    public static List<string> S_BtnImgs_OK_CANCLE { get; } = ["btn_lvse", "btn_chengse"];

    public void RemoveAllChildren(SceneObject obj) => obj.DestroyAllChildren();

    /// <summary>Called for every key that is pressed while no text field has the focus. Does nothing.</summary>
    public void OnKey(Key key)
    {
    }

    protected override void OnCreated()
    {
        instance = this;
        s_currentUI = s_currentFullScreenUI = null;
        var root = desktopRoot.NeedInChildren<UIRoot>();
        (root.DesignWidth, root.DesignHeight) = ((int)desktopSize.X, (int)desktopSize.Y);
        root.Resized += ScreenSizeChanged;
        foreach (var child in desktopRoot.GetSubObjects().ToList())
        {
            if (s_nonScreenNames.Contains(child.Name))
                continue;
            m_screens[child.Name] = child;
            child.SetActive(false);
        }
        desktopRoot.FindSubObject("Resources")?.SetActive(false);
        Log.Info("ui cache count " + MaxCachedScreens);
        eventService = desktopRoot.CheckAddComponent<EventController>();
        eventService.isAutoUpdate = true;
        var keyReceiver = GlobalManager.root.CheckCreateChildObject(KeyReceiverName);
        keyReceiver.CheckAddComponent<GenericMessageHandler>();
        PointerEvents.Current.KeyReceiver = keyReceiver;
        Button.SoundPlayer = static sound => instance.PlaySound(sound, "Voice_Sound2");
    }

    protected override void OnStart()
    {
        var (size, application) = (desktopFullSize, GameHost.Current.Application);
        Log.Info($"Screen {size.X},{size.Y},{application.ScreenWidth},{application.ScreenHeight}");
    }

    protected override void OnRenderFrameUpdate()
    {
        if (!InputState.Current.WasBackPressed)
            return;
        try
        {
            OnEscape();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }
}

namespace Movra.Game;

/// <summary>Base of the screens that send armies or tell of the map.</summary>
public abstract partial class WorldScreen : TroopScreen
{
    protected static WorldController World => Player.GetWorldController();

    protected static ZubUnionController Union => Player.GetComponent<ZubUnionController>()!;

    protected static ZubPropController Realm => Player.GetZubPropController();

    protected static HeroController Heroes => Player.GetHeroController();

    protected static JsonTree Rules => ConfigManager.GetConfig("kelda_rule") ?? JsonTree.Empty;

    /// <summary>Whether the task that led the player here is about monsters.</summary>
    protected static bool IsHuntingTask => TaskManager.instance.waitTask?.type is 51 or 52;

    /// <summary>The task that leads the player is done by sending an army out.</summary>
    protected static bool IsMarchingTask => IsHuntingTask || TaskManager.instance.waitTask?.Is(TASK_SUB_TYPE.Collection_Res) == true;

    protected static void Open(string screen, params ReadOnlySpan<object?> arguments) => UIMain.Open(screen, arguments);

    protected static void Ask(string question, StdCallbackFunc yes) => UIMgr.instance.ShowOKCancelMessageBox(question, yes, null);

    /// <summary>Tells the refusal unless the condition holds.</summary>
    protected static bool Allows(bool condition, string refusal)
    {
        if (!condition)
            Tell(refusal);
        return condition;
    }

    protected static bool HasFreeMarch() => Allows(City.CheckMarch(), "Maincity_86");

    protected static bool IsUnlocked(string feature) => Player.GetComponent<FeatureController>()!.CheckFeatureIsUnlock(feature);

    protected static string Clock(int seconds) => XCountdown.GetTimeString(XCountdown.MODE.H_M_S, seconds, "", "");

    protected static string Percent(float share) => (share * 100).ToString("F2", CultureInfo.InvariantCulture) + "%";

    protected static string PlaceText(JsonTree place) => Text("Maincity_147", place.GetInt("k"), place.GetInt("x"), place.GetInt("y"));

    /// <summary>A name behind its alliance's tag, safe to show.</summary>
    protected static string Tagged(string tag, string name) => Markup.Escape(tag == "" ? name : $"[{tag}]{name}");

    protected static void GoTo(int k, int x, int y) => UIWorldMap.ShowAndMove(x, y, true, k, null, null, true);

    protected static void March(JsonTree place, MARCH_TP type, JsonTree? formation, int attacks = -1, List<JsonTree>? resources = null) =>
        World.ReqMarchOut(place.GetInt("k"), place.GetInt("x"), place.GetInt("y"), type, "", formation, resources, attacks);

    protected static void Supply(JsonTree place, JsonTree receiver) => UITransportResources.Show(
        receiver, load => March(place, MARCH_TP.MARCH_TP_TRANSPORT, null, resources: load.GetSubJsonTreeList("resources")));

    /// <summary>The seconds of a march that has a speed of its own.</summary>
    protected static int Journey(JsonTree place, int distance, MARCH_TP type) =>
        World.GetMarchTime(distance, WorldController.GetMarchSpeed(type), type, place.GetInt("k"), place.GetInt("x"), place.GetInt("y"));

    protected static void AdjustRank(string name, string uid, int status)
    {
        if (Allows(status < Union.status, "msg_code_208"))
            UIUnionMemberAdjust.Show(JsonTree.Create("name", name, "uid", uid, "status", status));
    }

    protected void Paint(string sprite, string? image) => xWidget<Sprite>(sprite).SetSpriteName(image);

    protected XList List(string name) => xWidget<XList>(name)!;

    protected void Count(string countdown, int seconds, StdCallbackFunc? over) =>
        xWidget<XCountdown>(countdown)!.StartCountdown(Math.Max(0, seconds), over);

    /// <summary>A button that closes the screen, then acts.</summary>
    protected void OnLeave(string button, Action handler) => OnTap(button, () =>
    {
        CloseUI();
        handler();
    });

    /// <summary>Of the children of an object, shows only those that are named.</summary>
    protected void RevealOnly(string parent, params ReadOnlySpan<string> shown)
    {
        foreach (var child in xSubOjects(xSubObject(parent)!))
            child.SetActive(shown.Contains(child.Name));
    }

    protected void ShowFace(string picture, string uid, string head, bool isUploaded)
    {
        var face = xWidget<Picture>(picture)!;
        face.Image = Lord.GetHeadSpriteName(head);
        if (isUploaded)
            StartRoutine(Realm.GetPlayerHead(uid, face));
    }
}

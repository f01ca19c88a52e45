/*
 * Draws one army from a march record in the screen's arguments, which uses the map's keys such as
 * "id", "to" and "tp". The overload for the player's own marches first translates a queue entry
 * into those keys. Draw then fills the texts and buttons, and SmartUpdate keeps moving the map to
 * the army's line.
 */
namespace Movra.Game;

/// <summary>Shows the details of an army. While this screen is open, the map follows the army.</summary>
public class UIArmyMarchDetail : WorldScreen
{
    private const string Screen = "ArmyMarchDetailUI";

    private string marchId => Args.GetString("id");

    /// <param name="marchInfo">The march's record in the map's list of marches.</param>
    public static void Show(JsonTree marchInfo) => UIMgr.instance.ShowUI(Screen, marchInfo);

    /// <param name="marchId">The id of one of the player's own marches.</param>
    public static void Show(string marchId)
    {
        // Works on a clone, so that the added keys and the replaced name stay out of the queue's
        // entry. An id that isn't in the queue gives an empty record.
        var march = World.GetMarchInfo(marchId)?.Clone() ?? [];
        foreach (var (key, queueKey) in (
            (string, string)[])[("id", "marchId"), ("to", "marchTo"), ("tp", "marchTp"), ("startTime", "sTime"),
                ("endTime", "eTime")])
            march[key] = march.GetObject(queueKey);
        // The queue's entry has the name of the lord to whom the army marches.
        (march["name"], march["gName"]) = (Lord.lordName, Store.GetString("group.g_s_name"));
        Show(march);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ReturnArmyBtn", () =>
        {
            // Looks the march up at the time of the tap, since it may have left the queue after
            // the screen opened. In that case nothing happens.
            if (World.GetMarchInfo(marchId) is { } entry)
                new QueuedMarch(entry).Recall();
        });
        foreach (var button in (string[])["SpeedMarchBtn", "ReturnSpeedMarchBtn"])
            OnTap(button, () => UISpeedMarch.Show(marchId));
        MarchEmoji.FillPicker(List("emojis"), id => MarchEmoji.Change(marchId, Args.GetString("emoji"), id, CloseUI));
    }

    protected override void Draw()
    {
        var state = (MarchTo)Args.GetInt("to");
        var type = (MARCH_TP)Args.GetInt("tp");
        var isOwn = Args.GetString("uid") == Lord.zubUID;
        var (x, y, originKingdom) = (Args.GetInt("endPosX"), Args.GetInt("endPosY"), Args.GetInt("ancientPrePosKid"));
        // The first colour marks an army from another kingdom. An origin of 0 counts as unknown
        // and gets the second colour.
        var colour = GlobalManager.IS_ANCIENT && originKingdom >= 1 && originKingdom != World.GetSourceKidInAncient()
            ? "[EF7865]"
            : "[FE8023]";
        // A rally's title hides the lord's name, and a rebel's title comes next. Only a march with
        // neither id shows its lord and alliance.
        SetText("PlayerName",
            colour + (Args.GetString("massId") != "" ? Text("march_state_8_1")
                : Args.GetString("rebelId") != "" ? Text("word_traitor")
                : WithAllianceTag(Args.GetString("gName"), Args.GetString("name"))));
        SetText("TargetPos",
            state == MarchTo.MARCH_TO_BACK ? Text("march_function_3") : Text("march_function_2", $"X:{x} Y:{y}"));
        // The target can be tapped only while the army is on its way there.
        xSubObject("TargetPos").SetListener(state != MarchTo.MARCH_TO_OUT ? null : () => GoTo(0, x, y));
        SetActive("time", Args.GetInt("endTime") > Now);
        // The screen closes itself when the army arrives.
        if (Args.GetInt("endTime") > Now)
            CountDown("time", Args.GetInt("endTime") - Now, CloseUI);

        // A rally's own march can't be recalled on its way out, and a joined one only on the new
        // map. This limits when the button that leads to QueuedMarch.Recall is offered.
        var canRecall = state == MarchTo.MARCH_TO_OUT && type != MARCH_TP.MARCH_TP_MASS_PUBLISH
            && (type != MARCH_TP.MARCH_TP_MASS_JOIN || GlobalManager.IS_NEW_MAP);
        ActivateOnly("BtnInfo", canRecall ? ["ReturnArmyBtn", "SpeedMarchBtn"] : (string[])["ReturnSpeedMarchBtn"]);
        // Hides both button sets for other players' armies, whatever the line above chose.
        SetActive("BtnInfo", isOwn);
        SetActive("ContainerInfo", isOwn);
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        // Without a line for this march, or before its panel exists, no event is sent and the map
        // stays where it is.
        if (LineMgr.instance?.GetLine(marchId)?.Object.FindDeep("armyPanel")?.Transform.LocalPosition is { } army)
            UIMgr.instance.OnEvent(UIWorldMap.Screen, "OnDragMapTo", JsonTree.Create("x", army.X, "y", army.Y));
    }
}

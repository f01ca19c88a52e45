/*
 * Fills the panel of a wonder on the map with honour points and rewards and, for an ancient fort,
 * with rebuilding progress and the territory's colour. Fill decides which containers are visible
 * and calls UpdateDonateInfo and UpdateColor, which read the donation state in the panel's data.
 * isFinishDonate is a silent test for Fill, but for the colour button it also tells the player why
 * he can't choose yet.
 */
namespace Movra.Game;

/// <summary>
/// The map panel of a wonder, with its rewards. In the ancient realm it also shows the wonder's honour points and the
/// rebuilding of a fort.
/// </summary>
public class UIWonderCastle : WonderPanel
{
    private const int LastStage = 3;
    private const string NoColour = "111111";

    private JsonTree Donations => data.SubTree("donateView");

    private int Stage => Donations.GetInt("state");

    /// <summary>
    /// Each stage has its own target: at stage 2 the key is "2.1.target_num".
    /// </summary>
    private float StageTarget => ConfigManager.Table("ancient_unity").GetFloat($"{Stage}.1.target_num");

    public static void Show(JsonTree? cell)
    {
        if (cell is not null && !XMapWonder.IsHidden(cell))
            MapPanels.ShowAt("WonderCastleUI", cell);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnSelect", () =>
        {
            if (isFinishDonate(needTip: true))
                UIAncientSelectColor.Show(k, x, y, Donations, Detail);
        });
    }

    protected override void Fill()
    {
        base.Fill();
        var isFort = Wonders.TypeOf(id) == WonderType.TypeAncientFort;
        var isRebuilding = isFort && IsMyKingdomOccupyWonder() && Stage != 0 && !isFinishDonate(needTip: false);
        // Compares wonder types by their order, so moving TypeAncientCamp within the enum would
        // change which wonders show honour. During rebuilding, the list stays empty and its
        // container is hidden.
        var honour = isRebuilding || Wonders.TypeOf(id) < WonderType.TypeAncientCamp ? [] : Wonders.GetHonour(id);
        SetActive("ContainerRebuildingInfo", isRebuilding);
        SetActive("ContainerSelectColorInfo", isFort);
        SetActive("ContainerHonorValueInfo", honour.Count > 0);
        List("ContainerHonorValueInfo").Fill(honour, static (row, line) =>
        {
            row.SetText("name", Text(line.Key));
            row.SetText("num", $"+{line.Value}");
        });
        if (isRebuilding)
            UpdateDonateInfo();
        if (isFort)
            UpdateColor();
        Wonders.ShowRewards(xSubObject("firstOccupyRewards"), id,
            Detail.GetInt("showReward") switch { 1 => "first_reward", 0 => "own_reward", _ => null });
    }

    private bool IsMyKingdomOccupyWonder() => Detail.GetInt("gKid") == World.GetSourceKidInAncient();

    /// <summary>
    /// Returns whether the fort has been rebuilt and the player holds it, so that he can choose its colour.
    /// </summary>
    private bool isFinishDonate(bool needTip)
    {
        var isHolder = Detail.GetString("uid") == Lord.uidk;
        // Only the last stage can count as finished, either by reaching its target or by running
        // out of time. At stage 3 with a target of 1000, a value of 400 is enough once
        // "stateEndTime" has passed, while at stage 2 even 1000 is not.
        var isFinished = Stage == LastStage
            && (Donations.GetFloat("value") >= StageTarget || Donations.GetInt("stateEndTime") < Now);
        // Someone who isn't the holder gets "chose_color_tips3". The holder gets
        // "chose_color_tips2", and only while there is donation data and the work is unfinished.
        if (needTip && (!isHolder || !isFinished && !Donations.IsEmpty))
            ShowMessage(isHolder ? "chose_color_tips2" : "chose_color_tips3");
        return isHolder && isFinished;
    }

    private void UpdateDonateInfo()
    {
        SetText("label_rebuilding_des", Text($"p{Stage}_name"));
        // Avoids a division by zero when the target is 0.
        xWidget<ProgressBar>("Progress").Value = StageTarget > 0 ? Donations.GetFloat("value") / StageTarget : 0;
        SetText("CurValue", NumberFormat.Fraction(Donations.GetInt64("value"), (long)StageTarget));
    }

    private void UpdateColor()
    {
        var kingdoms = Store.GetSubJsonTree("ancientView").SubTree("kids");
        // "kids" maps each kingdom to an island, so this searches by value for the kingdom whose
        // island contains the wonder. The next step finds the colour entry whose "v" is that
        // kingdom.
        var kingdom = kingdoms.Keys.FirstOrDefault(key => kingdoms.GetInt(key) == MapMgr.instance.GetIslandId(x, y));
        var chosen = Donations.GetSubJsonTreeList("territoryColor").Find(colour => colour.GetString("v") == kingdom);
        // NoColour is both the fallback colour and the sign that nothing was chosen, which the
        // label below tests. A configured colour with the same code would therefore be labelled as
        // not chosen.
        var code = ConfigManager.Row("ancient_honor_colour", chosen?.GetString("k")).GetString("colour", NoColour);
        xWidget<Sprite>("colour").Color = XColorTable.BBCodeToColor(code);
        SetText("colourLabel", Text(code == NoColour ? "choice_color_territory" : "color_territory_chosen"));
    }
}

namespace Movra.Game;

/// <summary>Shows the cost and travel time of a scout, and sends him.</summary>
public class UIWorldScout : WorldScreen
{
    private JsonTree data => Args.GetSubJsonTree("data") ?? JsonTree.Empty;

    private int Cost => data.CellType() switch
    {
        MAP_TP.WONDER or MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG => Rules.GetInt("wonder_consume"),
        MAP_TP.CITY or MAP_TP.HOLD => Rules.GetInt("consume_r") * data.GetInt("mapCityDetail.lv"),
        MAP_TP.RES => Rules.GetInt("consume_r") * data.GetInt("mapResDetail.lv"),
        MAP_TP.BOSS => Rules.GetInt("consume_r") * data.GetInt("mapBossDetail.lv"),
        _ => 0,
    };

    /// <param name="data">The details of the cell.</param>
    public static void Show(JsonTree data)
    {
        if (CheckFreeMarch())
            Open("WorldScoutUI", "data", data);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ScoutBtn", () =>
        {
            if (!Lord.checkMoney("G", Cost, true))
            {
                UIUseResourceItems.ShowUI("G", Cost);
                return;
            }
            UIMgr.instance.PlaySound("sound/click_scout", "Voice_Sound2");
            SendMarch(data, MARCH_TP.MARCH_TP_SCOUT, null);
            CloseUI();
        });
    }

    protected override void Draw()
    {
        var offset = new Vector2(data.GetInt("x") - Store.GetInt("x"), (data.GetInt("y") - Store.GetInt("y")) * 0.5f);
        SetText("pos", PositionText(data));
        SetText("ConsumeRes", Cost);
        SetText("ScoutTime",
            FormatDuration(
                TravelSeconds(data, GlobalManager.IS_NEW_MAP ? data.GetInt("distance") : (int)offset.Length(),
                MARCH_TP.MARCH_TP_SCOUT)));
    }
}

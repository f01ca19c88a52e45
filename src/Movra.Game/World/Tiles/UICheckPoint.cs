namespace Movra.Game;

/// <summary>A checkpoint: who holds it, and whether it may be fought for.</summary>
[RequiresChild("BtnInfo")]
public class UICheckPoint() : TilePanel(MAP_TP.WONDER)
{
    private JsonTree Detail => data.GetSubJsonTree("mapWonderDetail") ?? JsonTree.Empty;

    public static void Show(JsonTree data) => MapPanels.ShowAt("CheckPointUI", data);

    [Callable]
    public void UpdateUI() => Fill();

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var button in (string[])["DetailBtn", "DetailBtn2"])
            OnLeave(button, () => Open("WonderDetailUI", "k", Detail.GetInt("kid", k), "wonderId", Detail.GetInt("id")));
        OnLeave("GarrisonDetailBtn", () =>
            Open("WonderGarrisonUI", "k", Detail.GetInt("kid", k), "x", x, "y", y, "wonderId", Detail.GetInt("id")));
        OnTap("MassAttachBtn", Rally);
        OnLeave("AttachBtn", () => ChooseArmy(MARCH_TP.MARCH_TP_ATK_PLAYER, MARCH_TP.MARCH_TP_ATK_PLAYER, attacks: 0));
        OnTap("ScoutBtn", () =>
        {
            if (!HasFreeMarch())
                return;
            March(Place, MARCH_TP.MARCH_TP_SCOUT, null);
            CloseUI();
        });
    }

    protected override void Fill()
    {
        var row = WorldController.GetWonderCfg(Detail.GetString("id")) ?? JsonTree.Empty;
        var (isGreat, isContested, tag) = (Detail.GetString("id") == "100", Detail.GetInt("state") != 0, Detail.GetString("gSName"));
        var isHeld = Detail.GetString("name") != "";
        ShowNames(Text(row.GetString("name_key")));
        Paint("TileIcon", row.GetString("pic_key"));
        Paint("OwnerIconSp", Detail.GetString("gImg") is { Length: > 0 } banner ? banner : isGreat ? "wonder_pic_1" : "wonder_pic_2");
        Paint("StateIcon", isContested ? "icon_zhengduozhuangtai" : "icon_hepingzhuangtai");
        Put("State", isContested ? $"[FF0000]{Text("Maincity_100")}[-]" : Text("Maincity_99"));
        Count("Timer", Detail.GetInt(isContested ? "pkEndTime" : "nextOpenTime") - Now, null);
        Put("Union", Text("teleport_function_38", isHeld ? Tagged(tag, Detail.GetString("gFName")) : Text("word_notHaveing")));
        Put("Owner", Text("Maincity_92", isHeld ? Tagged(tag, Detail.GetString("name")) : Text("word_notHaveing")));
        Put("KingId", Text("teleport_function_39", Detail.GetInt("kid", k)));
        xButton("DetailBtn2").SetTextKey(isGreat ? "Maincity_101" : "Maincity_102");
        RevealOnly("BtnInfo", !isContested || IsAbroad ? ["DetailBtn2"]
            : Union.gid != "" && Detail.GetString("gid") == Union.gid ? ["DetailBtn", "GarrisonDetailBtn"]
            : (string[])["DetailBtn", "MassAttachBtn", "ScoutBtn", "AttachBtn"]);
    }
}

using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// Base class of the map panels of wonders and checkpoints. They show the holder, the state and the available actions.
/// </summary>
public abstract class WonderPanel() : TilePanel(MAP_TP.WONDER)
{
    protected JsonTree Detail => data.SubTree("mapWonderDetail");

    protected string id => Detail.GetString("id");

    private int kid => Detail.GetInt("kid", k);

    [Callable]
    public void UpdateUI() => Fill();

    public override void OnShow(XEvent e)
    {
        SetActive("CastleIcon", false);
        SetActive("wonderState", false);
        base.OnShow(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var button in (string[])["DetailBtn", "DetailBtn2"])
            CloseOnTap(button, () => UIWonderDetail.Show(kid, Detail.GetInt("id")));
        CloseOnTap("GarrisonDetailBtn", () => UIWonderGarrison.Show(kid, x, y, Detail.GetInt("id")));
        OnTap("ScoutBtn", OnScout);
        OnTap("AttachBtn", () =>
        {
            if (Check(Union.gid != "", "rally_function_1"))
                OnAttack();
        });
        OnTap("MassAttachBtn", OnRally);
    }

    protected override void Fill()
    {
        UpdateDetailInfo();
        UpdateBtnInfo();
    }

    protected virtual void OnScout()
    {
        if (CheckCanMarch(CellPosition, MARCH_TP_SCOUT, id))
            ConfirmWar(Scout);
    }

    protected virtual void OnAttack() =>
        ConfirmAttack(CellPosition, MARCH_TP_ATK_PLAYER, WhileOpen(_ => Attack()), CloseUI, id);

    protected virtual void OnRally()
    {
        if (CheckCanRally())
            ConfirmAttack(CellPosition, MARCH_TP_MASS_PUBLISH, WhileOpen(_ => Rally()), CloseUI, id);
    }

    protected void Attack()
    {
        ChooseArmy(MARCH_TP_ATK_PLAYER, MARCH_TP_ATK_PLAYER, attacks: 0);
        CloseUI();
    }

    private void UpdateDetailInfo()
    {
        var row = Wonders.Row(id);
        var tag = Detail.GetString("gSName");
        SetNameByKey(row.GetString("name_key"));
        SetActive("CastleIcon", true);
        SetActive("wonderState", true);
        xWidget<Picture>("CastleIcon").ShowPicture(id);
        SetSprite("OwnerIconSp", Detail.GetString("gImg") is { Length: > 0 } crest ? crest
            : row.GetString("pic_icon") is { Length: > 0 } icon ? icon : $"wonder_icon_{(int)Wonders.TypeOf(id)}");
        Wonders.ShowState(Object, id, Detail.GetInt("state") != 0, Detail, RequestDetail);
        SetText("Union", Text("teleport_function_38", FormatHolder("gFName")));
        SetText("Owner", Text("Maincity_92", FormatHolder("name")));
        SetText("KingId", Text("teleport_function_39", $"#{kid}") + OriginText(Detail.GetInt("gKid")));

        string FormatHolder(string key) => Detail.GetString("name") == "" ? Text("word_notHaveing")
            : (kid == PlayerInfo.k_lord ? "" : $"#{kid}") + WithAllianceTag(tag, Detail.GetString(key));
    }

    private void UpdateBtnInfo()
    {
        var mayFight = Detail.GetInt("state") != 0 && !IsAbroad
            && World.BridgeSemiState(id) != WorldController.ForeignBridge;
        xButton("DetailBtn").SetTextKey(id == Wonders.GreatWonderId ? "Maincity_101" : "word_information");
        xButton("DetailBtn2").SetTextKey(id == Wonders.GreatWonderId ? "Maincity_101" : "Maincity_102");
        ActivateOnly("BtnInfo", !mayFight ? ["DetailBtn2"]
            : Union.gid != "" && Detail.GetString("gid") == Union.gid ? ["DetailBtn", "GarrisonDetailBtn"]
            : (string[])["DetailBtn", "MassAttachBtn", "ScoutBtn", "AttachBtn"]);
    }
}

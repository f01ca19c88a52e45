using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// Shows one rally. The player can join a rally that his alliance leads, or reinforce the target if his alliance is
/// attacked.
/// </summary>
public class UIRallyShow : WorldScreen
{
    public const string Screen = "RallyShowUI";

    private RallyRecord data;

    public bool IsRallyMax => data.SoldierCount >= data.Capacity;

    private string massId => Args.GetString("massId");

    private bool isPublisher => IsPlayer(data.Publisher);

    public static void Show(string massId) => Open(Screen, "massId", massId);

    [Callable]
    public void UpdateUI(IDictionary<string, JsonTree> rallies)
    {
        if (rallies.TryGetValue(massId, out var rally))
            ShowRally(rally);
        else
            CloseUI();
    }

    /// <summary>Called when a rally's march has been sped up.</summary>
    [Callable]
    public void UpdateData(JsonTree info)
    {
        if (info.GetString("massId") == massId)
            RefreshData();
    }

    [Callable]
    public void ShowRally(JsonTree rally)
    {
        data = new RallyRecord(rally, rally.GetString("publisher.gId") == Union.gid);
        SetActive("Info", true);
        ShowInfo();
        ShowButton();
        UpdateSoliderDetail();
    }

    protected override void Draw()
    {
        SetActive("Info", false);
        RefreshData();
    }

    private static void RefreshData() => World.SendMsgMassGroupReq();

    private static bool IsPlayer(JsonTree lord) => lord.GetString("uid") == Lord.uidk;

    private void RecallReinforcement(string uid) => World.ReqMassRepatriate(massId, uid);

    private void ShowInfo()
    {
        var (top, down) = data.IsAttack ? (data.Target, data.Publisher) : (data.Publisher, data.Target);
        SetText("title", Text(data.IsAttack ? "tile_rally" : "rally_function_14"));
        SetText("topLbl", Text(data.IsAttack ? "rally_function_16" : "rally_function_18"));
        SetText("downLbl", Text(data.IsAttack ? "rally_function_15" : "rally_function_42"));
        SetSprite("kindIcon", data.IsAttack ? "mass_target_icon" : "attach");
        RallyRecord.ShowSide(Object, "topName", "topIcon", data.IsAttack
            ? data.TargetNameAndIcon : data.LeaderNameAndIcon);
        RallyRecord.ShowSide(Object, "downName", "downIcon", data.IsAttack
            ? data.LeaderNameAndIcon : data.TargetNameAndIcon);
        SetText("rallyNumLbl",
            data.IsAttack && data.IsAgainstLair ? NameValue("activity_clan_num", data.Participants.Count + 1) : "");
        xSubObject("topName").SetListener(() => ShowOnMap(top));
        xSubObject("downName").SetListener(() => ShowOnMap(down));
        xSubObject("downIcon").SetListener(down.GetString("uid") is not { Length: > 0 } uid ? null : () =>
        {
            UIViewLordInfo.Show(uid);
            CloseUI();
        });
        data.StartCountdownBar(xSubObject("rally_slider"), () => SetActive("btn", isPublisher));
    }

    private static void ShowOnMap(JsonTree target) =>
        GoTo(target.GetInt("k"), target.GetInt("x"), target.GetInt("y"));

    private void ShowButton()
    {
        var hasJoined = data.Participants.Exists(IsPlayer);
        var (key, act) = GetButtonAction(hasJoined);
        SetActive("btn", data.IsAttack
            ? isPublisher || !data.IsMarching && Now < data.EndTime : !IsPlayer(data.Target));
        xButton("btn").SetButtonSpriteName(hasJoined && GlobalManager.IS_NEW_MAP ? "btn_chengse" : "btn_lvse");
        xButton("btn").SetTextKey(key);
        xSubObject("btn").SetListener(act);
        xButton("btn").SetEnabled(act != null);
    }

    /// <returns>The button's text key and its action, which is null if the button is disabled.</returns>
    private (string Key, Action? Act) GetButtonAction(bool hasJoined)
    {
        if (isPublisher)
            return ("rally_function_19", Dissolve);
        if (hasJoined)
            return GlobalManager.IS_NEW_MAP
                ? ("mail_function_275", () => RecallReinforcement(Lord.uidk))
                : ("rally_function_36", null);
        return data.IsAttack
            ? ("rally_function_27", IsRallyMax ? null : Join)
            : ("Watchtower_53", IsRallyMax ? null : Reinforce);
    }

    private void UpdateSoliderDetail()
    {
        var rows = data.IsAttack ? XRallyInfoPanel.GetMembers(data.Tree) : data.Participants;
        SetText("rallyCount",
            Text(data.IsAttack ? "rally_function_20" : "rally_function_43",
                NumberFormat.Fraction(data.SoldierCount, data.Capacity)));
        SetActive("noTroops", rows.Count == 0);
        XRallyInfoPanel.Fill(List("list"), rows, (row, member) =>
        {
            var isLeader = member.GetString("uid") == data.Publisher.GetString("uid");
            row.Show(member, new MemberRowOptions(
                data.IsAttack && data.IsMarching ? "Maincity_72" : "rally_function_21", ShowsMarch: !isLeader,
                SendHome: isPublisher && !isLeader && !data.IsMarching
                    ? () => RecallReinforcement(member.GetString("uid"))
                    : null,
                SpedUp: new XUIEventCallback(this, static _ => RefreshData()), MassId: massId));
        });
    }

    private void Dissolve()
    {
        World.DissolveMass(massId);
        ShowMessage("rally_dissolved");
        UIMgr.instance.OnEvent(UIStrongestUnion.Screen, "UpdataMessageInfo", new JsonTree());
        UIMgr.instance.OnEvent(UIStrongestUnionWarInfo.Screen, nameof(UIStrongestUnionWarInfo.UpdateWarInfo));
        CloseUI();
    }

    private void Join()
    {
        var (rally, (k, x, y)) = (data, data.Publisher.GetPosition());
        if (!World.CheckCanMarchTemple(x, y, MARCH_TP_MASS_JOIN, true)
            || !Check(rally.EndTime >= Now, "rally_function_37"))
            return;
        var endsPeace = !rally.IsAgainstLair && Buffs.IsPeaceState();
        if (rally.IsAgainstLair)
            ChooseTroops();
        else if (endsPeace)
            UIWarFever.Check(ChooseTroops);
        else
            ConfirmWar(ChooseTroops);

        void ChooseTroops() => UISelectArmyToMarch.ShowGoRally(
            rally.Capacity, rally.Capacity - rally.SoldierCount, MapRecords.CreatePosition(k, x, y), formation =>
            {
                if (endsPeace)
                    ShowConfirm(Text("notice_paix_limite_02"), SendTroops);
                else
                    SendTroops();

                void SendTroops() =>
                    World.ReqMarchOut(k, x, y, MARCH_TP_MASS_JOIN, rally.Id, formation, cb: static _ => RefreshData());
            });
    }

    private void Reinforce()
    {
        var (_, x, y) = data.Target.GetPosition();
        var target = MapRecords.CreatePosition(data.Publisher.GetInt("k"), x, y);
        if (World.CheckCanMarchTemple(x, y, MARCH_TP_HELP, true))
            ConfirmWar(() => UISelectArmyToMarch.ShowSupport(target, data.Capacity - data.SoldierCount, formation =>
            {
                SendMarch(target, MARCH_TP_HELP, formation);
                RefreshData();
            }));
    }
}

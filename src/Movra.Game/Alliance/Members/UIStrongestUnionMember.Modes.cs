namespace Movra.Game;

// The purposes for which the member list can be opened.
public partial class UIStrongestUnionMember
{
    public const string Manage = "manager", Transfer = "transfer", WriteMail = "send", KingdomTitle = "kingdomTitle";
    public const string Support = "supportFriend", Transport = "resourcesTrasnfer", Garrison = "garrsionFriend";

    private (string Title, string Caption, Action<JsonTree>? Act) Mode => type switch
    {
        Manage => ("word_members", "clan_function_13", static member => UIStrongestUnionManager.Show(member, null)),
        Transfer => ("word_transfer", "word_transfer", ConfirmTransfer),
        Support => ("clan_function_28", "teleport_function_43",
            member => PrepareMarch(member, MARCH_TP.MARCH_TP_HELP, static cell => UIWorldSupportAlly.Show(cell))),
        Transport => ("transport_function_1", "transport_function_1",
            member => PrepareMarch(member, MARCH_TP.MARCH_TP_TRANSPORT, SendResources)),
        Garrison => ("mail_function_147", "mail_function_147",
            member => PrepareMarch(
                member, MARCH_TP.MARCH_TP_GARRISON, cell => UIWarFever.Check(() => SendGarrison(cell)))),
        WriteMail => ("word_members", "clan_function_18",
            static member => WriteMailTo(member.GetString("name"), member.GetString("uid"))),
        KingdomTitle => ("clan_function_15", "clan_function_15", GrantTitle),
        _ => ("word_members", "", null),
    };

    /// <summary>
    /// Closes the list if the player may no longer use its buttons: only the king grants titles, and only the leader
    /// hands over the leadership.
    /// </summary>
    private void CloseIfNotAllowed()
    {
        if ((type == KingdomTitle && Store.GetInt("lord.titleId") != KingScreen.King)
            || (type == Transfer && !Union.IsLeader))
            CloseUI();
    }

    /// <param name="cell">The map details of the ally's castle.</param>
    internal static void SendResources(JsonTree cell) => UITransportResources.Show(cell, chosen =>
        World.ReqMarchOut(
            cell.GetInt("k"), cell.GetInt("x"), cell.GetInt("y"), MARCH_TP.MARCH_TP_TRANSPORT, "", null,
            chosen.GetSubJsonTreeList("resources")));

    private void SendGarrison(JsonTree cell) => UISelectArmyToMarch.ShowGarrison(cell, formation =>
    {
        World.ReqMarchOut(cell.GetInt("k"), cell.GetInt("x"), cell.GetInt("y"), MARCH_TP.MARCH_TP_GARRISON,
            "", formation);
        CloseUI();
    });

    private void ConfirmTransfer(JsonTree member)
    {
        UIStrongestUnionDissolve.Show(UIStrongestUnionDissolve.Transfer, member.GetString("uid"),
            member.GetString("name"));
        CloseUI();
    }

    private void GrantTitle(JsonTree member) => World.GiveKingdomTitle(member.GetString("uid"), titleToGrant, reply =>
    {
        ShowMessage("clan_power30");
        CloseUI();
        cb?.Invoke(reply);
    });

    /// <param name="openMarchScreen">Called with the map details of the member's castle.</param>
    private void PrepareMarch(JsonTree member, MARCH_TP purpose, Action<JsonTree> openMarchScreen)
    {
        var (k, x, y) = (member.GetInt("k"), member.GetInt("x"), member.GetInt("y"));
        if (k != Lord.k)
            ShowMessage("Maincity_328");
        else if (World.CheckCanMarchTemple(x, y, purpose, true))
            World.ReqGetMapGridDetail(k, x, y, this, MAP_TP.NULL, e =>
            {
                if (e.ps.GetString("mapCityDetail.uid") == member.GetString("uid"))
                {
                    openMarchScreen(e.ps);
                    return;
                }
                ShowMessage("msg_castle_moved");
                Fetch();
            });
    }
}

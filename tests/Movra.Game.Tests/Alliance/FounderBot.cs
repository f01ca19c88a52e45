using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// The player of <see cref="FounderTests"/>, within the real program. He goes on when he sees what his ally does.
/// </summary>
internal static class FounderBot
{
    public const string Stage = "founder", Joined = "road joined ", Asked = "road asked", Bought = "road bought ";
    public const string Founded = "road founded ";

    private const string Main = "UIMainUI", Home = UIStrongestUnion.Screen, Hub = UIStrongestUnionFunction.Screen;
    private const string Members = UIStrongestUnionMember.Screen, Manager = "StrongestUnionManagerUI";

    private static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController();

    public static IEnumerator Play()
    {
        yield return Enter();
        yield return Belong();
        yield return Lead();
    }

    private static IEnumerator Belong()
    {
        yield return Tap(Main, "join_btn");
        yield return WaitForScreen(Home);
        var seats = xWidget<Label>(Home, "MemberNum").Text;
        Console.WriteLine(Joined + Union.gid);
        yield return Wait.Until(() => xWidget<Label>(Home, "MemberNum").Text != seats);
        yield return Tap(Home, "Close");

        yield return Raise("2", "CastleWallBuildingInfoUI");
        var end = City.BuildingQueue!.GetInt("time");
        yield return Tap(Main, "Btn_Queue_Cell");
        // Four seeded allies help at once, and leave the fifth place to the other client.
        yield return Wait.Until(() => City.BuildingQueue!.GetInt("time") < end && !GlobalManager.requestMgr.isBusy);
        end = City.BuildingQueue!.GetInt("time");
        Console.WriteLine(Asked);
        yield return Wait.Until(() => City.BuildingQueue!.GetInt("time") < end);

        yield return Tap(Main, "UNION");
        yield return Tap(Home, "UnionTechBtn");
        yield return Tap(UIStrongestUnionTech.Screen, "U_ROADS");
        while (Union.group.GetInt("group_gold") < 1000)
            yield return Tap("StrongestUnionTechOperationUI", "btn_give2");
        yield return Tap("StrongestUnionTechOperationUI", "Close");
        yield return Tap(UIStrongestUnionTech.Screen, "Close");
        var owned = City.ZubItemList.GetInt("SPD1");
        yield return Tap(Home, "UnionStoreBtn");
        yield return Tap("StrongestUnionStoreUI", "SpeedBtn");
        yield return Tap("StrongestUnionStoreUI", "BuyBtn");
        yield return Wait.Until(() => City.ZubItemList.GetInt("SPD1") > owned);
        Console.WriteLine(Bought + (City.ZubItemList.GetInt("SPD1") - owned));
        yield return Tap("StrongestUnionStoreUI", "Close");
        yield return Tap(Home, "btn_setting");
        yield return Tap(Hub, "QuitUnionBtn");
        yield return Tap("StrongestUnionDissolveUI", "konw");
        yield return Tap("StrongestUnionDissolveUI", "btn");
    }

    private static IEnumerator Lead()
    {
        const string Form = "CreatStrongestUnionUI", Requests = "StrongestUnionRequestUI";
        yield return Tap(Main, "UNION");
        yield return Tap("StrongestUnionJoinUI", "createBtn");
        yield return WaitForScreen(Form);
        (xWidget<TextInput>(Form, "InputeName").Text, xWidget<TextInput>(Form, "InputeShortName").Text) =
            ("Oathkeepers", "OAK");
        yield return Tap(Form, "SelectNoticToggle/2");
        yield return Tap(Form, "CreatUnionBtn");
        yield return Tap(Home, "btn_setting");
        yield return Tap(Hub, "UnionRequestBtn");
        yield return WaitForScreen(Requests);
        Console.WriteLine(Founded + Union.gid);

        // Seeded lords apply too.
        yield return Wait.Until(() =>
            xWidget<XList>(Requests, "list").Any(row => row.GetWidget<Label>("PlayerName").Text == "Lord1"));
        yield return Tap(Requests, "AllSelect");
        yield return Tap(Requests, "SureBtn");
        yield return Tap(Requests, "Close");
        yield return Tap(Hub, "Close");
        yield return Tap(Home, "btn_member");
        yield return Tap(Members, "Member/header");
        yield return Tap("ally",
            () => Reachable(Members, found => found.Name == "ManagerBtn" && found.Path.Contains("/1_1/")));
        yield return Tap(Manager, "AdjustPostBtn");
        yield return Tap("UnionMemberAdjustUI", "DeputyLeader");
        yield return Tap("UnionMemberAdjustUI", "AdjustGradeBtn");
        // The new officer writes a notice.
        yield return Wait.Until(() => xWidget<Label>(Home, "Declaration").Text != "");
        yield return Tap(Manager, "KickOutUnionBtn");
        yield return Tap("ok", () => Reachable("MessageBox",
            found => found.GetComponent<Button>() != null
                && found.GetComponentInChildren<Label>()?.Text == Localization.Get("word_ok")));
        Console.WriteLine(Done);
    }
}

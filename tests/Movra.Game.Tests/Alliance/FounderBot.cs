/*
 * Scripts the second client as a coroutine that first acts as a member of an existing alliance,
 * then leaves it, founds its own and leads it. It reports progress as console lines with the
 * prefixes declared here, for which FounderTests waits, and learns of the test's actions from its
 * own client's state. The two sides form a handshake, so a step that is moved on one side can
 * leave the other waiting.
 */
using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// The bot of <see cref="FounderTests"/>, which plays in a second client. It waits until its screens show what the
/// test's own player has done.
/// </summary>
internal static class FounderBot
{
    /// <summary>
    /// The text after a prefix is what the test gets from WaitForLine, such as an alliance's id or
    /// the number of items bought.
    /// </summary>
    public const string Scenario = "founder", JoinedAlliancePrefix = "road joined ", AskedForHelpPrefix = "road asked",
        BoughtItemsPrefix = "road bought ";
    public const string FoundedAlliancePrefix = "road founded ";

    private const string MainScreen = "UIMainUI", AllianceScreen = UIStrongestUnion.Screen,
        MenuScreen = UIStrongestUnionFunction.Screen;
    private const string MembersScreen = UIStrongestUnionMember.Screen, ManagerScreen = "StrongestUnionManagerUI";

    /// <summary>
    /// Read through main_actor at each use, which must be set by then, so Play starts with
    /// EnterCity.
    /// </summary>
    private static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController();

    public static IEnumerator Play()
    {
        yield return EnterCity();
        yield return PlayMember();
        yield return PlayLeader();
    }

    private static IEnumerator PlayMember()
    {
        yield return Tap(MainScreen, "join_btn");
        yield return WaitForScreen(AllianceScreen);
        // Read before the line below is printed, because the test may join as soon as it sees that
        // line. A count read later could already include the new member, and the wait would not
        // end.
        var memberCount = xWidget<Label>(AllianceScreen, "MemberNum").Text;
        Console.WriteLine(JoinedAlliancePrefix + Union.gid);
        yield return Wait.Until(() => xWidget<Label>(AllianceScreen, "MemberNum").Text != memberCount);
        yield return Tap(AllianceScreen, "Close");

        yield return UpgradeBuilding("2", "CastleWallBuildingInfoUI");
        // Help brings the finish time forward, so a smaller value than this one shows that help
        // has arrived.
        var finishTime = City.BuildingQueue!.GetInt("time");
        yield return Tap(MainScreen, "Btn_Queue_Cell");
        // Waits for the server's reply to the request for help. By then, NPCs have given all the help except the last,
        // which is left to the test's own player.
        yield return Wait.Until(() =>
            City.BuildingQueue!.GetInt("time") < finishTime && !GlobalManager.requestMgr.isBusy);
        // Taken again so that the help already received doesn't end the next wait, and before the
        // test is told, so that its help can't be missed.
        finishTime = City.BuildingQueue!.GetInt("time");
        Console.WriteLine(AskedForHelpPrefix);
        yield return Wait.Until(() => City.BuildingQueue!.GetInt("time") < finishTime);

        yield return Tap(MainScreen, "UNION");
        yield return Tap(AllianceScreen, "UnionTechBtn");
        yield return Tap(UIStrongestUnionTech.Screen, "U_ROADS");
        // The balance is checked before each tap, so nothing is donated if the alliance already
        // has 1000.
        while (Union.group.GetInt("group_gold") < 1000)
            yield return Tap("StrongestUnionTechOperationUI", "btn_give2");
        yield return Tap("StrongestUnionTechOperationUI", "Close");
        yield return Tap(UIStrongestUnionTech.Screen, "Close");
        var ownedSpeedUps = City.ZubItemList.GetInt("SPD1");
        yield return Tap(AllianceScreen, "UnionStoreBtn");
        yield return Tap("StrongestUnionStoreUI", "SpeedBtn");
        yield return Tap("StrongestUnionStoreUI", "BuyBtn");
        yield return Wait.Until(() => City.ZubItemList.GetInt("SPD1") > ownedSpeedUps);
        // Prints the difference, so items owned earlier don't matter: 2 before and 7 after give 5,
        // the number that the test expects.
        Console.WriteLine(BoughtItemsPrefix + (City.ZubItemList.GetInt("SPD1") - ownedSpeedUps));
        yield return Tap("StrongestUnionStoreUI", "Close");
        yield return Tap(AllianceScreen, "btn_setting");
        // Leaving comes last, because PlayLeader expects the UNION button to lead to the screen
        // for joining or creating an alliance.
        yield return Tap(MenuScreen, "QuitUnionBtn");
        yield return Tap("StrongestUnionDissolveUI", "konw");
        yield return Tap("StrongestUnionDissolveUI", "btn");
    }

    private static IEnumerator PlayLeader()
    {
        const string CreationScreen = "CreatStrongestUnionUI", RequestsScreen = "StrongestUnionRequestUI";
        yield return Tap(MainScreen, "UNION");
        yield return Tap("StrongestUnionJoinUI", "createBtn");
        // The names are written straight into the fields, so the screen has to be open. The test
        // recognises the alliance by the name set here, so both must change together.
        yield return WaitForScreen(CreationScreen);
        (xWidget<TextInput>(CreationScreen, "InputeName").Text,
            xWidget<TextInput>(CreationScreen, "InputeShortName").Text) =
            ("Oathkeepers", "OAK");
        yield return Tap(CreationScreen, "SelectNoticToggle/2");
        yield return Tap(CreationScreen, "CreatUnionBtn");
        yield return Tap(AllianceScreen, "btn_setting");
        yield return Tap(MenuScreen, "UnionRequestBtn");
        yield return WaitForScreen(RequestsScreen);
        // Printed when the list of requests is already open, so the test's application has to
        // appear there without the screen being reopened.
        Console.WriteLine(FoundedAlliancePrefix + Union.gid);

        // Waits until the test's own player applies. NPCs may apply as well.
        yield return Wait.Until(() =>
            xWidget<XList>(RequestsScreen, "list").Any(row => row.GetWidget<Label>("PlayerName").Text == "Lord1"));
        yield return Tap(RequestsScreen, "AllSelect");
        yield return Tap(RequestsScreen, "SureBtn");
        yield return Tap(RequestsScreen, "Close");
        yield return Tap(MenuScreen, "Close");
        yield return Tap(AllianceScreen, "btn_member");
        yield return Tap(MembersScreen, "Member/header");
        // The button's name doesn't tell which member it belongs to, so the path must also contain
        // the row 1_1.
        yield return Tap("ally",
            () => FindReachablePixel(MembersScreen, obj =>
                obj.Name == "ManagerBtn" && obj.Path.Contains("/1_1/")));
        yield return Tap(ManagerScreen, "AdjustPostBtn");
        yield return Tap("UnionMemberAdjustUI", "DeputyLeader");
        yield return Tap("UnionMemberAdjustUI", "AdjustGradeBtn");
        // Waits until the new officer has written a notice.
        yield return Wait.Until(() => xWidget<Label>(AllianceScreen, "Declaration").Text != "");
        // Uses the manager screen that was opened for the promotion; it isn't opened again.
        yield return Tap(ManagerScreen, "KickOutUnionBtn");
        yield return Tap("ok", () => FindReachablePixel("MessageBox",
            obj => obj.GetComponent<Button>() != null
                && obj.GetComponentInChildren<Label>()?.Text == Localization.Get("word_ok")));
        Console.WriteLine(EndMark);
    }
}

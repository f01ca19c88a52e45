/*
 * Lets a developer type values and see the city react. Apply writes them to the local property
 * store and the map controller, and may then enter the city again. The two camera buttons share
 * FocusCamera and differ only in the block and the camera row they pass.
 */
namespace Movra.Game;

/// <summary>Changes the city and the island in the client only, to check how they look.</summary>
[RequiresChild("ContainerInput/ctoWaitUnlockIdu/Input")]
[RequiresChild("ContainerInput/ctoWaitUnlockIdu/InputState")]
[RequiresChild("ContainerInput/curLevel")]
public class UITestCSM : DebugScreen
{
    public static void Show() => OpenIfDebugging("TestCSMUI");

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn_ok").SetListener(Apply);
        Object.Need("focusMapIdu/btn").GetComponent<Button>()
            .SetListener(() => FocusCamera(FindInput("focusMapIdu").Text, "zhucheng"));
        xButton("btn_camera_dikuaibaozha").SetListener(() => FocusCamera("1", "dikuaibaozha"));
    }

    /// <summary>
    /// Returns null for empty or non-numeric text, which makes Apply skip the step that needs the
    /// number.
    /// </summary>
    private int? ReadNumber(string path) =>
        int.TryParse(FindInput(path).Text, CultureInfo.InvariantCulture, out var number) ? number : null;

    private void Apply()
    {
        // The fields are read only after this call, so closing must leave the inputs and their
        // text in place.
        CloseUI();
        var store = GlobalManager.main_actor!.GetPropController();
        if (ReadNumber("ContainerInput/B1") is { } level)
        {
            Log.Info("B1 lv is " + level);
            store.SetInt("maincity.building_list.1.build_lv", level);
        }
        // Both fields must be filled in, the state with an integer; otherwise the block is left
        // unchanged.
        if (FindInput("ctoWaitUnlockIdu/Input").Text is { Length: > 0 } block
            && ReadNumber("ctoWaitUnlockIdu/InputState") is { } state)
            CTOMapController.Current?.SetDiKuaiData(block, (DiKuaiState)state);
        if (FindInput("curLevel").Text == "")
            return;
        // The stored value goes up by one, for example from 4 to 5. It is written before the event
        // fires, so that listeners reading the store see the new value.
        store.SetInt("highAttack.pass", store.GetInt("highAttack.pass") + 1);
        GlobalManager.instance.eventService.FireEvent("UpdateCTOMapData", JsonTree.Create("isPassLevel", true));
        CityMgr.instance.EnterCity();
    }

    private void FocusCamera(string block, string cameraRow)
    {
        CloseUI();
        // Block "1" leads to "map/1/mapIdu_other/fireBtnPoint". If the block is empty or nothing
        // is found there, the camera stays where it is.
        if (block != ""
            && GlobalManager.instance.FindObject("City")?.Find($"map/{block}/mapIdu_other/fireBtnPoint") is { } target)
            GlobalManager.cameraController.GotoState(
                "City", true, false,
                JsonTree.Create("to", CameraController.Row(cameraRow), "reset", false, "target", target, "canDrag",
                    true));
    }
}

namespace Movra.Game;

/// <summary>The overview of the army.</summary>
public static class UITroopDetail
{
    public static void Show() =>
        GlobalManager.main_actor!.GetZubCityController()!
            .GetUserSoldider(static soldiers => UIMgr.instance.ShowUI("TroopDetailUI", soldiers));
}

namespace Movra.Game;

/// <summary>
/// Lets the player select a hero, either as a companion's guard or for a slot of the magic door. For a slot, a
/// confirmation opens in front of this screen, which stays open.
/// </summary>
public class UIHeroSelect : GuardScreen
{
    private string selectedHeroId = "";

    public enum EntryType
    {
        MagicDoor = 0,
        Lover = 1,
    }

    private static MagicDoorController DoorController => Player.GetMagicDoorController();

    private bool IsForLover => Args.GetInt("entryType") == (int)EntryType.Lover;

    private string CurrentGuard =>
        LoverController.Instance.Lover(Args.GetString("data.girlid")).GetString("GuardHeroID");

    /// <param name="data">Contains "LAN_ID" for a slot of the magic door, or "girlid" and "sex" for a
    /// companion.</param>
    public static void Show(JsonTree data, EntryType entryType) =>
        UIMgr.instance.ShowUI("HeroSelectUI", JsonTree.Create("data", data, "entryType", (int)entryType));

    public static bool IsGuardHero(string heroId, JsonTree? PYList = null, string? lordHeroId = null) => heroId != ""
        && (heroId == (lordHeroId ?? Lord.lordHero)
            || (PYList ?? Store.GetSubJsonTree("ladyInfo.PYList")).SubTrees()
                .Any(lover => lover.Row.GetString("GuardHeroID") == heroId));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnOK", Confirm);
        Player.GetEventController().SetEventListener(CommonEventName.Select_Hero, this, e =>
        {
            selectedHeroId = e.ps.GetString("heroId");
            if (IsActive() && IsForLover)
                UpdatePropertyList(selectedHeroId);
        });
    }

    protected override void Draw()
    {
        selectedHeroId = "";
        SetText("title", Text(IsForLover ? "choice_guard" : "magicGate_tips_2"));
        SetActive("PropertyInfo", IsForLover);
        UpdatePropertyList("none");
        XHeroSelectIcon? first = null;
        List("heroList").Fill(GetHeros(), (cell, id) =>
        {
            var icon = cell.Need<XHeroSelectIcon>();
            var isGuard = IsForLover && IsGuardHero(id);
            icon.heroId = id;
            cell.SetSpriteOrHide("lord_state", isGuard ? GuardSprite : "");
            if (first is null && (!isGuard || id == CurrentGuard))
                first = icon;
        });
        first?.SelectHero();
    }

    private static bool CanEnterDoor(JsonTree hero) => DoorController.CheckHeroIsInLan(hero.GetString("id")) == 0
        && !DoorController.CheckHeroIsStronge(hero.GetString("id"))
        && hero.GetInt("lv") != Heroes.GetHeroMaxGradeQualityStarLevel(hero);

    private IEnumerable<string> GetHeros() => IsForLover
        ? Heroes.SortUnLockHero().Select(static hero => hero.GetString("id"))
            .Where(id => Row("kuv_hero", id).GetInt("gender") != Args.GetInt("data.sex"))
            .OrderByDescending(id => id == CurrentGuard).ThenByDescending(static id => IsGuardHero(id))
        : Heroes.SortUnLockHero().Where(CanEnterDoor).Select(static hero => hero.GetString("id"));

    private void Confirm()
    {
        if (selectedHeroId == "")
            ShowMessage("msg_choose_hero", true);
        else if (!IsForLover)
            UIHeroUpgradeInMagicDoor.Show(JsonTree.Create(
                "heroId", selectedHeroId, "type", UIHeroUpgradeInMagicDoor.Enter,
                "LAN_ID", Args.GetString("data.LAN_ID")));
        else if (selectedHeroId == CurrentGuard)
            CloseUI();
        else if (IsGuardHero(selectedHeroId))
            ShowMessage("msg_hero_garde3", true);
        else
            LoverController.Instance.SetGuardHero(Args.GetString("data.girlid"), selectedHeroId, _ => CloseUI());
    }
}

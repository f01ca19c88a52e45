namespace Movra.Game;

/// <summary>Picks the hero for a lane of the magic door. It stays open below the question that follows.</summary>
[RequiresChild("heroList", typeof(XList))]
[RequiresChild("btnOK", typeof(Button))]
public class UIHeroSelect : HeroDialog
{
    private string? selectedHeroId;

    public enum EntryType
    {
        MagicDoor = 0,
        Lover = 1,
    }

    private static MagicDoorController Door => Player.GetMagicDoorController()!;

    /// <param name="data">The lane, with its "LAN_ID".</param>
    public static void Show(JsonTree data, EntryType entryType) =>
        UIMgr.instance.ShowUI("HeroSelectUI", JsonTree.Create("data", data, "entryType", entryType));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnOK", () =>
        {
            if (selectedHeroId is null)
                UIMgr.instance.ShowMessage("msg_choose_hero", true);
            else
                UIHeroUpgradeInMagicDoor.Show(JsonTree.Create(
                    "heroId", selectedHeroId, "type", UIHeroUpgradeInMagicDoor.Enter, "LAN_ID", Args.GetString("data.LAN_ID")));
        });
    }

    protected override void Draw()
    {
        var ids = Heroes.SortUnLockHero().Where(CanEnter).Select(static hero => hero.GetString("id")).ToList();
        List("heroList").Fill(ids, (cell, id) =>
        {
            cell.Name = id;
            cell.GetComponent<XHeroHead>()!.SetHead(Heroes.GetHeroByID(id)!, show_lord: true, show_lord_state: true);
            cell.SetListener(() => Select(id));
        });
        Select(ids.FirstOrDefault());
    }

    private static bool CanEnter(JsonTree hero) => Door.CheckHeroIsInLan(hero.GetString("id")) == 0
        && !Door.CheckHeroIsStronge(hero.GetString("id")) && hero.GetInt("lv") != Heroes.GetHeroMaxGradeQualityStarLevel(hero);

    private void Select(string? id)
    {
        selectedHeroId = id;
        foreach (var cell in List("heroList"))
            cell.Object.GetComponent<XHeroHead>()!.SetTick(cell.Object.Name == id);
    }
}

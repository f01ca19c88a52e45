namespace Movra.Game;

/// <summary>
/// Asks the player to confirm that a hero enters or leaves a slot of the magic door, and shows the hero's level before
/// and after.
/// </summary>
public class UIHeroUpgradeInMagicDoor : HeroDialog
{
    public const int Enter = 1, Leave = 2;

    public string heroId => Args.GetString("heroId");

    public string lanId => Args.GetString(MagicDoorController.LAN_ID);

    public int type => Args.GetInt("type");

    private static MagicDoorController Door => Player.GetMagicDoorController();

    /// <param name="tree">"heroId", the slot's number as "LAN_ID", and as "type" either <see cref="Enter"/> or <see
    /// cref="Leave"/>.</param>
    public static void Show(JsonTree tree) => UIMgr.instance.ShowUI("HeroUpgradeInMagicDoorUI", tree);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_ok", () =>
        {
            if (type == Enter)
                Door.HeroUpToLan(lanId, heroId);
            else if (type == Leave)
                Door.HeroDownFromLan(lanId, heroId);
        });
    }

    protected override void Draw()
    {
        if (Heroes.GetHeroByID(heroId) is not { } hero)
        {
            Log.Error("error UIHeroUpgradeInMagicDoor heroId is null");
            CloseUI();
            return;
        }
        var preview = Heroes.GetHeroByID(heroId)!;
        var raisedLevel = Heroes.SortUnLockHeroIDByLv(Door.GetStrongeHero()).LastOrDefault(hero).GetInt("lv");
        preview["lv"] = type == Enter
            ? Math.Min(Heroes.GetHeroMaxGradeQualityStarLevel(hero), raisedLevel)
            : hero.GetInt("old_lv");
        SetText("label_title", Text(type == Enter ? "word_prompt" : "magicGate_tips_3"));
        SetText("label_des", Text(type == Enter ? "msg_magicGate_tips_2" : "magicGate_tips_4"));
        xWidget<XHeroHead>("heroHead1").SetHead(hero);
        xWidget<XHeroHead>("heroHead2").SetHead(preview);
    }
}

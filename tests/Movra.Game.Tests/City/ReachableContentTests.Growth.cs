using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

// What he does with a grown city.
public sealed partial class ReachableContentTests
{
    private const int Plenty = 1_000_000;

    private HeroController Heroes => Player.GetHeroController();

    private void Grow()
    {
        Study();
        Train();
        InTransaction(static tx =>
        {
            foreach (var (id, row) in tx.Tables["item"].Where(item => item.Value.Int("pack") is > 0 and not 8))
                tx.PlayerOf(1).Change(id, Movra.Server.Player.IsCurrency(id) ? 1000 * Plenty : Plenty);
        });
        Await(() => Owned("HEXP1") >= Plenty);
        Expect("lord 60",
            Do(done => Items.UseItems("LEXP4", 10_000, done)) && Player.GetMainActorController().lordLv == 60);
        Expect("VIP 15",
            Do(done => Items.AddVipPoint(2000, "VIPS3", 0, false, done))
                && Player.GetMainActorController().vip_level == 15);
        RaiseHeroes();
        BindHeroes();
        Forge();
        LearnTalents();
        RaiseSuits();
        RaiseMounts();
        Court();
        Craft();
        DressHeroes();
        WinCampaign();
        GrowClose();
        RaiseChild();
        FinishTasks();
    }

    private void Study()
    {
        var institute = City.GetBuildIduById(EnumBuildName.Institute);
        var open = ConfigManager.Table("kelda_technology").SubTrees().SelectMany(static tree => tree.Row.Keys).ToList();
        while (open.RemoveAll(StudyOnce) > 0)
        {
        }
        _missed.AddRange(open);

        // True once the last level is reached.
        bool StudyOnce(string technology)
        {
            UITechnologyTechItem.TryShow(technology, institute);
            var page = Open("TechnologyTechItemUI");
            Await(() => page.xLabel("techName").Text == TechRules.NameOf(technology) && !LacksSomething());
            while (IsShown(page, "UpgradeBtn"))
            {
                var level = City.techView?.GetInt(technology);
                Press(page, "SpeedDiamondBtn");
                Await(() => City.techView?.GetInt(technology) > level || LacksSomething());
                if (LacksSomething())
                    return false;
            }
            return true;

            bool LacksSomething() => page.xSubObject("list").GetSubObjects().Any(
                static row => row.ActiveInHierarchy && row.FindSubObject("red") is { ActiveSelf: true });
        }
    }

    /// <summary>The best that each barracks and the wall offer.</summary>
    private void Train()
    {
        foreach (var (type, soldier) in ((string, string)[])[("B7", "S21"), ("B8", "S22"), ("B9", "S23"),
            ("B10", "S25")])
        {
            UITrainingSoldier.Show(City.GetBuildIduById(type));
            var page = Open("TrainingSoldierUI");
            PointerEvents.Current.ClickOn(page.xSubObject($"list/{soldier}/Root"));
            Press(page, "SpeedTrainingBtn");
            Await(() => Store.GetInt($"soldier_list.{soldier}.sum") > 0);
            page.CloseUI();
        }
        UITrapWorkShop1.Show(EnumBuildName.Door, $"{City.GetBuildLv(EnumBuildName.Door)}");
        PointerEvents.Current.ClickOn(Open("TrapWorkShop1UI").Object.FindDeep("T15")!);
        Press(Open("TrapWorkShopUI"), "SpeedTrainingBtn");
        Await(() => City.GetTrapnum("T15") > 0);
    }

    private void RaiseHeroes()
    {
        foreach (var id in ConfigManager.Table("hero_open").Keys)
        {
            if (!Heroes.IsOwnHero(id))
            {
                Expect(id, Heroes.CanSummon(ConfigManager.Row("hero", id)));
                Heroes.SummonHero(id, null);
                Await(() => Heroes.IsOwnHero(id) && !GlobalManager.requestMgr.isBusy);
                UIMgr.instance.CloseUI("ShowLotteryHeroUI");
            }
            while (Heroes.HeroCanUpStar(Heroes.GetHeroByID(id)) ? Do(done => Heroes.LvUpStar(id, reply => done(reply!)))
                : Heroes.HeroCanUpQuality(Heroes.GetHeroByID(id), true)
                    && Do(done => Heroes.BreachHero(2, id, 0, done)))
            {
            }
            Do(done => Heroes.HeroUpLv(id, Heroes.CheckHeroCanUpMaxLv(id), done));
            var hero = Heroes.GetHeroByID(id)!;
            var last = ConfigManager.Row("hero_star", hero.GetString("grade")).SubTrees().Last();
            Expect($"{id} at its best, but {hero.GetInt("quality")} {hero.GetInt("star")} {hero.GetInt("lv")}",
                (hero.GetString("quality"), hero.GetString("star")) == (last.Key, last.Row.Keys.Last())
                && hero.GetInt("lv") == last.Row.SubTrees().Last().Row.GetInt("lv_limit"));
        }
    }

    /// <summary>Every bond between them, and every lane of the magic door.</summary>
    private void BindHeroes()
    {
        var bonds = Player.Need<FettersController>();
        foreach (var bond in FettersController.GetAllFettersConfig()
            .SelectMany(static first => FettersController.GetFettersLvList(first.m_id)))
            Expect($"bond {bond.m_id} {bond.m_lv}", bonds.CheckFettersState(bond) == FettersController.Ready
                && Do(done => bonds.FettersActionOpen(bond.m_id, bond.m_lv, done, false)));
        var door = Player.GetMagicDoorController();
        for (var lane = door.GetUnlockLanCount() + 1; lane <= door.maxLanCount; lane++)
        {
            Do(_ => door.UnlockHeroSlot("D"));
            Expect($"lane {lane}", door.GetUnlockLanCount() == lane);
        }
    }

    /// <summary>Every line of equipment, up to its last piece.</summary>
    private void Forge()
    {
        var equipment = Player.Need<EquipController>();
        var pieces = ConfigManager.Table("lord_eq_advance");
        foreach (var (first, _) in pieces.SubTrees().Where(static piece => piece.Row.GetInt("grade") == 1))
        {
            Expect(first, Do(done => equipment.EquipForging(EquipController.PayDiamonds, first, done, false)));
            for (var id = first; pieces.GetString(id + ".advance_eq_id") is { Length: > 0 } next; id = next)
                Expect(next, Do(done => equipment.EquipUpgrade(EquipController.PayDiamonds, id, done, false)));
        }
    }

    /// <summary>The points are enough for one type at a time. A task asks for the first, which stays.</summary>
    private void LearnTalents()
    {
        var talents = Player.Need<LordGeniusController>();
        Do(done => talents.GetLordGeniusInfo(new XUIEventCallback(null, done)));
        foreach (var (type, rows) in ConfigManager.Table("kelda_genius").SubTrees().Reverse())
        {
            if (Store.GetInt("genius_page.used_point") > 0)
                Do(done => talents.ResetLordGenius("1", done));
            var open = rows.Keys.ToList();
            while (open.RemoveAll(id => UIUpgradeTech.LordTechIsUnLock(type, id, Store.GetSubJsonTree("genius"))
                && Do(done => talents.FullLevelGenius(type, id, "1", done))
                && Store.GetInt("genius." + id) == rows.SubTree(id).Count - 1) > 0)
            {
            }
            _missed.AddRange(open);
        }
    }

    private void RaiseSuits()
    {
        var suits = Player.Need<SuitController>();
        foreach (var (suit, stars) in ConfigManager.Table("lord_suit_star").SubTrees())
            for (var star = 0; star < stars.Count; star++)
            {
                foreach (var (_, row) in SuitController.GetConfigCurrentSuitPartCfg(suit).SubTrees())
                    if (row.GetString("icon") is var part)
                        Expect($"{part} {star + 1}", suits.CanPay(SuitController.GetPartPrice(part, star))
                            && Do(done => suits.UpgradeSuitPartStar(part, done)));
                Expect($"suit {suit} {star + 1}", Do(done => suits.UpgradeSuitStar(suit, done)));
            }
    }

    private void RaiseMounts()
    {
        var mounts = Player.GetZubMountController();
        foreach (var (grade, _) in ZubMountController.GetMounts(ZubMountController.Normal).SubTrees())
            Expect("mount " + grade, Do(mounts.UpgradeNormalMount) && Store.GetString("Rideview.grade") == grade);
        foreach (var (_, mount) in ZubMountController.GetMounts(ZubMountController.Special).SubTrees())
            if (mount.GetString("mount_id") is var id)
                Expect("mount " + id, Do(done => mounts.ExchangeSpecialMount(id, done)));
    }

    /// <summary>Companions join by themselves or are met in the street.</summary>
    private void Court()
    {
        var lovers = Player.Need<LoverController>();
        var strangers = ConfigManager.Table("girls").SubTrees().Where(static row => row.Row.GetInt("type") == 1)
            .Select(static row => row.Key).ToList();
        for (var day = 0; strangers.Count > 0 && day < 100; day++)
        {
            Do(done => lovers.RequestCheckNewLady(done));
            lovers.AddFind(10);
            Do(_ => lovers.RequestFindAll());
            strangers.RemoveAll(id => Store.GetInt($"ladyInfo.PYList.{id}.Love") == 1);
        }
        _missed.AddRange(strangers);
    }

    /// <summary>Asks the server for something, and tells whether he got it.</summary>
    private bool Do(Action<UIEventCallback> ask)
    {
        var isDone = false;
        ask(_ => isDone = true);
        Await(() => isDone || !GlobalManager.requestMgr.isBusy);
        return isDone;
    }
}

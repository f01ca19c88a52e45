using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

public sealed class MagicDoorAndBondTests() : PlayerTest("{}", "mid")
{
    [Fact]
    public void A_hero_uses_a_new_slot_of_the_magic_door_which_then_cools_down()
    {
        UIMagicDoor.Show();
        Click(Screen("MagicDoorUI"), "xlist_hero/1/btn_unlock");
        AgreeToPrice();
        Click(Screen("MagicDoorUI"), "xlist_hero/1/btn_add");
        Click(Screen("HeroSelectUI"), "btnOK");
        var dialog = (UIHeroUpgradeInMagicDoor)Screen("HeroUpgradeInMagicDoorUI");
        var promisedLevel = dialog.xWidget<XHeroHead>("heroHead2").LvLabel!.Text;
        Click(dialog, "btn_ok");
        Assert.Equal("1/1", Screen("MagicDoorUI").xLabel("label_hero_count").Text);
        Assert.Contains($"{Store.GetInt($"heroView.had.{dialog.heroId}.lv")}[", promisedLevel);

        Click(Screen("MagicDoorUI"), "xlist_hero/1/vb");
        Click(Screen("HeroUpgradeInMagicDoorUI"), "btn_ok");

        Assert.True(Screen("MagicDoorUI").xSubObject("xlist_hero/1/label_countDown").ActiveSelf);
    }

    [Fact]
    public void An_activated_bond_gives_its_buff()
    {
        var attackBuffBefore = Player.GetZubBuffController().GetTotalBuffValue("10_atk_a");
        UIAllHeroList.Show();
        Click(Screen("AllHeroListUI"), "btn_fetters");
        Click(Screen("FettersListUI"), "list/F1");
        Click(Screen("FettersInfoUI"), "BuffList/0/ActiveBtn");

        Assert.False(Screen("FettersInfoUI").xSubObject("BuffList/0/ActiveBtn").ActiveSelf);
        Assert.Equal(attackBuffBefore + 0.02f, Player.GetZubBuffController().GetTotalBuffValue("10_atk_a"), 4);
    }
}

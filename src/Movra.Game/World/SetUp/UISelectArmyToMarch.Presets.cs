/*
 * Manages the saved formations in a popup list, where the player can use, fill, rename or clear
 * them. UpdateProfileList builds the rows from presetData, and their buttons lead to SelectPreset,
 * SavePreset and ClearPreset. Saving and clearing replace presetData with the reply, while
 * selecting goes through UpdateSelectToPlayHero, which sets profileId and the soldiers. The
 * preset's number links all its data and starts at 1.
 */
namespace Movra.Game;

// Presets: formations that the player has saved.
public partial class UISelectArmyToMarch
{
    private const int RenamePresetMode = 2;

    /// <summary>
    /// Holds the data of the presets by number: heroes in "heroMarchProfile", soldiers in
    /// "soliderMarchProfile", the lord's hero in "lordMarchProfile" and names in
    /// "marchProfileName".
    /// </summary>
    private JsonTree presetData = [];

    /// <summary>The number of the selected preset; 0 for none.</summary>
    private int profileId
    {
        get;
        set
        {
            // The name is shown again even if the number stays the same, because presetData may
            // have been replaced just before.
            field = value;
            ShowPresetName();
        }
    }

    private XPopupPanel PresetPopup => xWidget<XPopupPanel>("ProfilePanel");

    private static IEnumerable<(int Vip, int PresetCount)> VipPresets =>
        ConfigManager.GetConfig("payment_vip_effect").Rows()
            .Select(level =>
                (int.Parse(level.Id, CultureInfo.InvariantCulture), level.Row.GetInt("vip_effect.hero_preset")));

    /// <summary>Returns the number of presets that a player has at the highest VIP level.</summary>
    public static int GetPresetCount() => 1 + VipPresets.Max(level => level.PresetCount);

    /// <param name="vip_lv">The VIP level that unlocks the preset; -1 if no level does.</param>
    public static bool CheckPresetUnlock(int preset, out int vip_lv)
    {
        // Preset 1 needs no VIP level. The configured counts leave it out, so preset 3 needs the
        // first level whose count is exactly 2. Without such a level the result is -1 and the
        // preset stays locked.
        vip_lv = preset == 1
            ? 0
            : VipPresets.Where(level => level.PresetCount == preset - 1).Select(level => level.Vip).FirstOrDefault(-1);
        return vip_lv >= 0 && Lord.vip_level >= vip_lv;
    }

    private void ShowPresetName() =>
        SetText("ProfileId", profileId < 1 ? Text("word_presetUnselected") : Markup.Escape(PresetName(profileId)));

    /// <summary>
    /// Returns the name unescaped, so callers that put it in a label or message escape it first. A
    /// preset without a name gets the general word and its number.
    /// </summary>
    private string PresetName(int preset) =>
        presetData.GetString($"marchProfileName.{preset}") is { Length: > 0 } name
        ? name : Text("word_preset") + preset;

    private void BindPresets() => PresetPopup.Init(
        FindChild("PopupBtn"), new XUIEventCallback(this, _ => UpdateProfileList()),
        new XUIEventCallback(this, _ => SetSprite("PopupArrow", "down")));

    private void UpdateProfileList()
    {
        SetSprite("PopupArrow", "up");
        List("ProfileList").Fill(Enumerable.Range(1, GetPresetCount()), (row, preset) =>
        {
            var (heroes, soldiers) =
                (presetData.GetStringList($"heroMarchProfile.{preset}"),
                    presetData.GetSubJsonTree($"soliderMarchProfile.{preset}"));
            var isUnlocked = CheckPresetUnlock(preset, out var requiredVip);
            // Heroes or soldiers alone are enough to make a preset filled. A locked one never
            // counts as filled, which also hides its buttons for clearing and renaming.
            var isFilled = isUnlocked && (heroes.Count > 0 || soldiers is { IsEmpty: false });
            row.SetText("ProName", Markup.Escape(PresetName(preset)));
            row.SetActive("lock", !isUnlocked);
            row.SetActive("usingLbl", preset == profileId);
            // A tap on a locked preset only explains what unlocks it, a filled one is applied, and
            // an empty one offers to store the current army.
            var button = SetUpButton("AddBtn", preset != profileId, () =>
            {
                if (!isUnlocked)
                    ShowMessage(requiredVip < 1 ? "word_locked" : $"VIP.{requiredVip} {Text("word_unlock")}");
                else if (isFilled)
                    SelectPreset(preset, heroes, presetData.GetString($"lordMarchProfile.{preset}"), soldiers);
                else
                    ShowConfirm(profileId < 1
                        ? Text("preset_tips1", preset)
                        : Text("preset_tips4", Markup.Escape(PresetName(profileId))), () =>
                            SavePreset(preset));
            });
            button.SetButtonSpriteName(isFilled ? "btn_lvse" : "btn_chengse");
            button.SetText(!isUnlocked ? "" : Text(isFilled ? "word_use" : "word_addNew"));
            SetUpButton("XBtn", isFilled, () =>
                ShowConfirm(Text("preset_tips5", Markup.Escape(PresetName(preset))), () => ClearPreset(preset)));
            SetUpButton("NameBtn", isFilled, () =>
                UIGeniusPageChangeName.Show(preset, PresetName(preset), RenamePresetMode, reply =>
            {
                // Updates the local copy, so the new name appears without requesting the presets
                // again.
                presetData.SetString($"marchProfileName.{preset}", reply.GetString("name"));
                ShowPresetName();
                PresetPopup.Show();
            }));

            Button SetUpButton(string name, bool isShown, Action onTap)
            {
                row.SetActive(name, isShown);
                row.GetWidget<Button>(name).SetListener(() =>
                {
                    // Closes the popup before the action runs. Actions that lead back to the list,
                    // such as renaming, show it again themselves.
                    PresetPopup.Close();
                    onTap();
                });
                return row.GetWidget<Button>(name);
            }
        });
    }

    private void SavePreset(int preset)
    {
        // A preset needs at least one soldier or hero. If it has neither, the popup that the tap
        // closed is shown again.
        if (!Check(curSoldierCount > 0 || !selectToPlayHero.IsEmpty, "msg_hero_failed"))
        {
            PresetPopup.Show();
            return;
        }
        var soldiers = new JsonTree();
        m_rows.ForEach(row => soldiers[row.Id] = row.Count);
        // The tuple is assigned from left to right: presetData has to be replaced before
        // profileId, whose setter reads the name from it.
        Heroes.SetHeroMarchProfile(preset, selectToPlayHero.GetKeys(), soldiers, 0,
            reply => (presetData, profileId) = (reply, preset), true);
    }

    /// <summary>
    /// Clearing the selected preset resets the number to 0; clearing another keeps the selection.
    /// The chosen heroes and soldiers stay as they are.
    /// </summary>
    private void ClearPreset(int preset) => Heroes.SetHeroMarchProfile(preset, [], [], 1, reply =>
    {
        (presetData, profileId) = (reply, profileId == preset ? 0 : profileId);
        ShowMessage("msg_clean_success");
    }, false);

    private void SelectPreset(int preset, List<string> heroes, string lordHero, JsonTree? soldiers)
    {
        // Heroes who are away are left out here, so the selection can be applied as it is after a
        // confirmation.
        var selection = CreateHeroSelection(preset, heroes.Where(hero => !IsAway(hero)));
        // The path has to be spelled this way, since UpdateSelectToPlayHero reads the soldiers
        // from it. Without saved soldiers it holds an empty tree.
        selection.SetSubJsonTree("solider.solider", soldiers ?? []);
        var lastAway = heroes.FindLast(IsAway);
        // Asks first if the preset was saved with another lord's hero and lacks the present one.
        // Otherwise the last hero found away decides: the lord's hero needs a confirmation, any
        // other stops the selection, and with nobody away it is applied at once.
        if (heroes.Count > 0 && lordHero != "" && lordHero != Lord.lordHero && !heroes.Contains(Lord.lordHero))
            ShowConfirm(Text("word_join_02"), Apply);
        else if (lastAway == Lord.lordHero)
            ShowConfirm(Text("word_join_01"), Apply);
        else if (Check(lastAway == null, "msg_hero_preset"))
            Apply();

        void Apply() => UpdateSelectToPlayHero(selection);
    }
}

/*
 * Shows the two agreements and waits until each toggle is on. The two check handlers react to a
 * toggle going on and call CheckAgreementStatus, which on full agreement shows the progress
 * display and closes the dialog after FarewellSeconds. Close hides that display again.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Asks the player to agree to the terms, and closes when everything is ticked. It opens before the tables are loaded, so
/// its texts come from the language data.
/// </summary>
public class TermsAndConditionsDialog : Dialog
{
    private const float FarewellSeconds = 0.5f;

    private Toggle[] m_toggles = [];
    private Label? m_termsOfServiceTitle, m_termsOfServiceText, m_privacyPolicyTitle, m_privacyPolicyText;
    private Label? m_more1, m_accept1, m_more2, m_accept2;
    private bool m_isAgreed;

    public void OnViewTermsAndConditions() => WebPages.OpenTerms();

    public void OnViewPrivacyPolicy() => WebPages.OpenPrivacy();

    public void OnCheckTermsAndConditions()
    {
        // Unticking also reports here, and must neither check the agreement nor count as a try.
        if (Toggle.Current is not { Value: true })
            return;
        CheckAgreementStatus();
        IgawrksManager.FirstTimeExperience("terms_try");
        IgawrksManager.Retention("terms_try");
    }

    public void OnCheckPrivacyPolicy()
    {
        if (Toggle.Current is { Value: true })
            CheckAgreementStatus();
    }

    public void CheckAgreementStatus()
    {
        // m_isAgreed keeps a further tick during the delay from starting a second close and
        // reporting completion twice. It is not reset, so unticking in that half second does not
        // stop the close. TrueForAll is also true for an empty array.
        if (m_isAgreed || !Array.TrueForAll(m_toggles, toggle => toggle.Value))
            return;
        m_isAgreed = true;
        DialogManager.ShowProgress();
        Delay(FarewellSeconds, Close);
        IgawrksManager.FirstTimeExperience("terms_complete");
        IgawrksManager.Retention("terms_complete");
    }

    public override void Close()
    {
        // Undoes the ShowProgress of CheckAgreementStatus; it stands here so that it runs however
        // the dialog is closed.
        DialogManager.HideProgress();
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Show(m_termsOfServiceTitle, "terms_of_service_title");
        Show(m_termsOfServiceText, "terms_of_service_string");
        Show(m_privacyPolicyTitle, "privacy_policy_title");
        Show(m_privacyPolicyText, "privacy_policy_string");
        Show(m_more1, "more_string");
        Show(m_accept1, "accept_string");
        Show(m_more2, "more_string");
        Show(m_accept2, "accept_string");

        static void Show(Label? label, string key)
        {
            label.Print(App.GetLanguageData(key));
        }
    }
}

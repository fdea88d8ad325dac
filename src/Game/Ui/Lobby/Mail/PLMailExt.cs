using OVMod.Data;

namespace OVMod;

public static class PLMailExt
{
    /// <summary>
    /// The mail's subject. Its text can have two placeholders: {0} for the mail's parameter or, without one, the name of
    /// its first article, and {1} for that article's amount.
    /// </summary>
    public static string GetSubject(this in MAIL_INFO mail) =>
        Fill(mail, string.IsNullOrEmpty(mail.Param) ? NameOf(mail.szArticleType1) : mail.Param);

    public static string GetMessage(this in MAIL_INFO mail) => Fill(mail, NameOf(mail.szArticleType1));

    /// <summary>The mail's four places for articles. The id of an empty place is empty.</summary>
    public static (string Article, uint Amount)[] Articles(this in MAIL_INFO mail) =>
    [
        (mail.szArticleType1, mail.ArticleValue1), (mail.szArticleType2, mail.ArticleValue2),
        (mail.szArticleType3, mail.ArticleValue3), (mail.szArticleType4, mail.ArticleValue4),
    ];

    private static string Fill(in MAIL_INFO mail, string word) =>
        Utils.SafeFormat(TextTable.Localization(mail.Message) ?? "", word, mail.ArticleValue1);

    private static string NameOf(string? article) => ArticleTable.Instance.Find(article) switch
    {
        { IsItem: true } item => item.Item?.Name ?? "[00FF00]INVALID ITEM[FFFFFF]",
        { IsCharacter: true } unit => unit.Character?.Name ?? "[00FF00]INVALID CHARACTER[FFFFFF]",
        _ => "",
    };
}

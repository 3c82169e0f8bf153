# The friends will take turns. He joins.
scene scenario_bg_tower.png scenario_title_4.png bgm010_scenario_tension_normal.ogg
enter left scenario_chara_fox.png "ヒバナ"
enter-large right scenario_chara_dragon.png "ヤミ"
sway right
say right "うう…… 星を……|ふらせねば……"
say left "ぼくらが 交代で やるよ。|きょうは ぼく、あしたは シブキ。"
say right "おまえたちに できるのか？"
hop left
say left "やぐらに こつんと ぶつかれば……"
quake
sparkle 160 380
say right "……ほう。わるくない。|ならば わしも 仲間に入れろ。|ひとねむり したらな。"
cross-fade right scenario_chara_dragon_asleep.png 24
tell "ヤミは 一年ぶりに 目をとじました。|けれど こぼれた星が いくつか、|遠くへ ころがって いったようです。"
curtain
